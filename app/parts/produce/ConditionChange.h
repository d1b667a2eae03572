#pragma once

#include <functional>
#include <string>

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// A flourish when the trainee feels better or worse.
class ConditionChange : public BuilderPart {
public:
    void runAnimation();
    void setAnimationCompleteCallback(std::function<void(const std::string& timeline)> callback);

protected:
    using BuilderPart::init;
    bool init(const std::string& layoutFile);
};

class ConditionUp : public ConditionChange {
public:
    static ConditionUp* create() { return make<ConditionUp>(); }
    bool init() override { return ConditionChange::init("ccbi/parts/produce/animation/ConditionUp.ccbi"); }
};

class ConditionDown : public ConditionChange {
public:
    static ConditionDown* create() { return make<ConditionDown>(); }
    bool init() override { return ConditionChange::init("ccbi/parts/produce/animation/ConditionDown.ccbi"); }
};

}  // namespace talvek::parts
