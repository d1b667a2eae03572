#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/layout/NodeLoadedListener.h"
#include "lib/ProgressiveNumber.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Label;
}

namespace talvek::parts {

// What a story has given, line after line; the newest lines stay in view. Words may be coloured: "<red:word>". It is
// transparent until its timeline "in".
class NovelRewardTextBox : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "NovelRewardTextBox";

    // Shows the line at once, under the three before it.
    void setOneLine(const std::string& line);

    // Or: all lines, then `setup`, then `showNextLine` for each.
    void addLine(const std::string& line) { _lines.push_back(line); }
    void setup();
    void showNextLine(float lettersPerSecond);

    // Lifts the text by a line for each finished one after the third.
    void fixHeight(bool animate);
    bool isAnimated() const;
    bool isEndOneLine() const;
    // The line counts as finished as soon as nothing moves.
    void waitFinish();
    // Ends what moves at once.
    void finish();
    std::function<void()> finishedCallback;

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    std::string joinLines(size_t count) const;

    Label* _text = nullptr;
    SceneNode* _targetPos = nullptr;
    std::vector<std::string> _lines;
    std::string _joinedText;
    ProgressiveNumber<float> _visibleLetters;
    int _finishedLines = 0;
    bool _isSetUp = false;
    float _lineHeight = 0, _baseY = 0;
};

}  // namespace talvek::parts
