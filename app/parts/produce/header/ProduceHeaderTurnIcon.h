#pragma once

#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// One turn in the header: what it brings, and whether it is past, present or to come.
class ProduceHeaderTurnIcon : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "ProduceHeaderTurnIcon";
    enum Type { NORMAL, BATTLE, EVENT, NONE };

    int _turn = 0;

    void setType(Type type);
    // False for a turn that is over.
    void setActive(bool isActive);
    bool isLit() const { return _isLit; }
    void runLoopAnimation();
    void turnOnLight(std::function<void()> done);
    void turnOffLight(std::function<void()> done);

private:
    void setMemberOpacity(const char* member, bool isOpaque);
    void play(const char* timeline, std::function<void()> done);

    Type _type = NONE;
    bool _isLit = false;
};

}  // namespace talvek::parts
