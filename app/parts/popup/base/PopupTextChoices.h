#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parts/popup/PopupTextWidget.h"
#include "app/parts/popup/base/PopupBase.h"
#include "lib/cc/CustomListView.h"

namespace talvek::parts {

// The answers that a story offers. They slide in one after another; the one that is tapped grows, and all leave. The
// owner removes the popup after that. The back key leads nowhere.
//
//     auto* const choices = PopupTextChoices::create();
//     choices->setWidgetInfo({"도와준다", "지나간다"});
//     choices->setReturnButtonEnable(false);
//     choices->open(scene, false);
class PopupTextChoices : public PopupBase {
public:
    static PopupTextChoices* create() { return make<PopupTextChoices>(); }
    bool init() override;
    void setWidgetInfo(const std::vector<std::string>& texts);

    std::function<void(int index)> choiceCallback;
    // The only one that is taken; -1 is any.
    int acceptedIndex = -1;

    void tapAction(int index);
    CustomListView* getListView() const { return _listView; }
    Widget* getCell(int index) const { return _listView->item(index); }

protected:
    void setupHandler() override;

private:
    void leave(PopupTextWidget* chosen);

    // They belong to the list.
    std::vector<PopupTextWidget*> _rows;
    RefPtr<CustomListView> _listView;
    bool _isTapAllowed = true;
};

}  // namespace talvek::parts
