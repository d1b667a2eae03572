#pragma once

#include <functional>
#include <string>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A short text that floats up at a point of the screen and is gone.
class AlertMessage : public SceneNode {
public:
    // On the running scene, unless there is a parent. It removes itself.
    static void show(const Vec2& position, const std::string& text, SceneNode* parent = nullptr);
    static void showInMiddle(const std::string& text, SceneNode* parent = nullptr);

    static AlertMessage* create() { return make<AlertMessage>(); }
    bool init() override;
    // As often as wanted; the owner removes it. Without `done` the one before stays.
    void alert(const Vec2& position, const std::string& text, std::function<void()> done = nullptr);

private:
    RefPtr<BuilderNode> _layout;
};

// What the server says about a failure, with a title.
class ApiErrorMessage : public BuilderPart {
public:
    static ApiErrorMessage* create(const std::string& title, const std::string& detail);
    bool init(const std::string& title, const std::string& detail);
};

// An exclamation mark in a balloon.
class BalloonExclamation : public BuilderPart {
public:
    static constexpr auto KEY_ANIMATION = "whats?";
    static BalloonExclamation* create() { return make<BalloonExclamation>(); }
    bool init() override { return BuilderPart::init("ccbi/parts/BalloonExclamation.ccbi"); }
};

}  // namespace talvek::parts
