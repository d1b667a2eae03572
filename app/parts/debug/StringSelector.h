#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Color.h"
#include "engine/widget/TableView.h"
#include "lib/Names.h"

namespace engine {
class ColorLayer;
}

namespace talvek {
class UserInputForm;
}

namespace talvek::parts {

// For developers: a list of texts over the whole screen, narrowed down by typing, of which one is tapped.
class StringSelector : public SceneNode, public TableDataSource, public TableDelegate {
public:
    using Callback = std::function<void()>;

    static StringSelector* create() { return make<StringSelector>(); }
    bool init() override;

    // These two forget the callbacks of all texts.
    void setTextList(std::vector<std::string> texts);
    void addText(const std::string& text);
    // Shown with the next filter. A text keeps its first callback.
    void addTextWithCallback(const std::string& text, Callback callback);
    // Only texts with these letters in them are shown, whatever their case.
    void setFilter(const std::string& filter);

    // After the text's own callback.
    std::function<void(StringSelector* selector, const char* text)> selectCallback;
    // The latest that had a callback.
    const std::pair<Callback, std::string>& getLastTextSelected() const { return _lastSelection; }

    // Before the selector enters the scene.
    float cellHeight = 48;
    float fontSize = 20;
    void setBgColor(const Color4B& color);

    void setVisible(bool visible) override;
    void onEnter() override;

    int numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, int index) override;
    TableCell* tableCellAtIndex(TableView* table, int index) override;
    void tableCellTouched(TableView* table, TableCell* cell) override;

private:
    void shutOutTouches();

    std::vector<std::string> _texts, _shownTexts;
    std::map<std::string, Callback> _callbacks;
    std::pair<Callback, std::string> _lastSelection;
    Color4B _bgColor{0, 0, 0, 100};
    ColorLayer* _background = nullptr;
    UserInputForm* _form = nullptr;
    TableView* _table = nullptr;
};

}  // namespace talvek::parts
