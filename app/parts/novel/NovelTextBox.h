#pragma once

#include <functional>
#include <string>

#include "engine/layout/NodeLoadedListener.h"
#include "engine/text/Label.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

// What is said in a story, and who says it. The box is there but transparent until the timeline "repeat" brings it in.
class NovelTextBox : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "NovelTextBox";
    // Story scripts name these by number.
    enum ShapeType : int { NORMAL, YELL, WHISPER, NARRATION };
    enum ArrowLocationType : int { ARROW_NONE, ARROW_LEFT, ARROW_RIGHT };
    enum TextSize : int { TEXT_BIG, TEXT_NORMAL, TEXT_SMALL };

    // Back to the frame without an arrow. A narration has no speaker.
    void setTextBoxShape(ShapeType shape);
    // Points to the character that speaks.
    void setArrowLocation(ArrowLocationType arrow);
    void setNameLabel(const std::string& name);
    std::string getNameText() const;
    void setTextSize(TextSize size);
    // After each change of the text.
    void updateLineHeight();
    Label* getTextLabel() const { return getVariableAs<Label*>("text"); }

    void runStoneTapAnimation();
    // At once if the box is out already.
    void runOutAnimation(std::function<void()> done);
    // The story is skipped through.
    bool _isShortening = true;

    bool isVisible() const override;
    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    float _lineHeight = 0;
};

}  // namespace talvek::parts
