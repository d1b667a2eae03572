#pragma once

#include <functional>

#include "app/parts/BuilderPart.h"
#include "app/parts/thumbnail/ThumbnailRune.h"

namespace talvek::parts {

// A slot in the head of the installer.
class RuneSelector : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "RuneSelector";

    void setUserRune(const parameter::user::Rune* rune);
    void reset(int position);
    void setVisibleSelect(bool visible);

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    ThumbnailRune* _thumbnail = nullptr;
};

// The tab of a rune type, with how many the player has.
class RuneSideTypeIcon : public BuilderPart {
public:
    static RuneSideTypeIcon* create() { return make<RuneSideTypeIcon>(); }
    bool init() override;
    void setup(parameter::master::RuneType runeType, int count);
    void set(bool selected);
    parameter::master::RuneType getRuneType() const { return _runeType; }

    std::function<void(RuneSideTypeIcon* icon)> tapCallback;

private:
    parameter::master::RuneType _runeType{};
};

// Stands for taking the rune out of the slot.
class ThumbnailRelease : public ThumbnailBase, public NodeLoadedListener, public ThumbnailBaseDelegate {
public:
    static constexpr auto KEY_CLASS_NAME = "ThumbnailRelease";

    void setVisibleSelect(bool visible);
    // Told every case.
    std::function<void(ThumbnailRelease* thumbnail, TapCase tapCase)> tapCallback;

    void thumbnailTapEvent(RefCounted*, const Vec2&, TapCase tapCase) override { call(tapCallback, this, tapCase); }
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;
};

// An entry of the installer's list: a rune with its main option or, for null, the release.
class ThumbnailEditRune : public BuilderPart {
public:
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/rune/ThumbnailEditRune.ccbi";

    static ThumbnailEditRune* create() { return make<ThumbnailEditRune>(); }
    bool init() override;
    void setUserRune(const parameter::user::Rune* rune);
    void setVisibleSelect(bool visible);
    // Touches count only inside it.
    void setContainsNode(SceneNode* node);
    ThumbnailRune* getRuneThumbnail() const { return _runeThumbnail; }
    ThumbnailRelease* getReleaseThumbnail() const { return _releaseThumbnail; }

private:
    ThumbnailRune* _runeThumbnail = nullptr;
    ThumbnailRelease* _releaseThumbnail = nullptr;
};

}  // namespace talvek::parts
