#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parameter::user {
class ProduceCharacter;
}

namespace talvek::parts {

class NovelTitleCharacterThumbnail;

// The banner that opens a story: its title, its time and who is in it. It has a clock of its own, which its host advances.
class EventTitleBanner : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "EventTitleBanner";
    using Callback = std::function<void()>;
    enum State { COMING, SHOWN, MOVED, GONE };
    enum TimeType : int { NO_TIME, AM, PM };

    // What the banner's picture tells of a produce run's script.
    struct ScriptKind {
        int scriptId = 0;
        bool isCharacterScript = false;
        bool isThemeEvent = false;
        bool hasAcquaintance = false;
        bool isAcquaintanceMaster = false;
        bool offersSpecialSkill = false;
    };

    static EventTitleBanner* create();

    void setBannerStatus(const std::string& title);
    void setBannerStatus(const std::string& title, const std::vector<const parameter::user::ProduceCharacter*>& characters);
    void setProduceScriptData(const ScriptKind& script) { _script = script; }
    void setTime(TimeType time);
    void setTimeLabel(const std::string& text);
    void setVisibleHeadline(bool visible);

    void runIn(Callback done);
    // The host runs the timeline.
    void runMove(Callback done);
    void runOut(Callback done);
    std::string getMoveTimeLine() const;
    std::string getOutTimeLine() const;
    State getState() const { return _state; }

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    void onTimelineEnded(const std::string& name);
    void addUnder(const std::string& member, SceneNode* part);
    const char* artName() const;

    Callback _onIn, _onMoved, _onOut;
    State _state = GONE;
    std::vector<NovelTitleCharacterThumbnail*> _thumbnails;
    std::optional<ScriptKind> _script;
};

}  // namespace talvek::parts
