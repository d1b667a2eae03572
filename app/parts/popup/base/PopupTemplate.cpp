/*
 * Makes dialogs straight from layout files, with handlers attached to members by name.
 * PopupTemplate takes any layout and remembers whether to open as modal; PopupTransparent has a
 * fixed one with a return button and a container for a node.
 */
#include "app/parts/popup/base/PopupTemplate.h"

#include "app/parts/ButtonReturn.h"
#include "lib/Assert.h"

namespace talvek::parts {

PopupTemplate* PopupTemplate::create(const std::string& layoutFile, bool isModal) {
    const auto popup = RefPtr<PopupTemplate>::adopt(new (std::nothrow) PopupTemplate);
    if (!popup || !popup->initWithCCBNode(layoutFile, false)) return nullptr;
    popup->_isModal = isModal;
    // The RefPtr gives up its reference on return. This extra one is handed to autorelease, so the
    // caller gets a living popup and has to keep or open it soon.
    popup->retain();
    popup->autorelease();
    return popup;
}

void PopupTemplate::setControlButtonCallback(const std::string& member, std::function<void()> callback) {
    setHandler(member.c_str(), std::move(callback));
}

void PopupTemplate::treatAsRadio(const std::vector<std::string>& members, int initialIndex,
                                 std::function<void(int index)> onSelect) {
    std::vector<Control*> group;
    for (const std::string& member : members) {
        auto* const control = layout()->getVariableAs<Control*>(member.c_str());
        // One missing member ends the call before any handler is set, so the group is never half
        // bound.
        if (!ASSERTED(control)) return;
        group.push_back(control);
    }
    if (!ASSERTED(initialIndex >= 0 && initialIndex < int(group.size()))) return;
    const auto select = [group, onSelect = std::move(onSelect)](int index) {
        // The chosen button is disabled and the others enabled: of three, index 1 leaves 0 and 2
        // to be pressed.
        for (Control* const control : group) control->setEnabled(control != group[index]);
        call(onSelect, index);
    };
    for (int i = 0; i < int(group.size()); ++i) setHandler(members[i].c_str(), [select, i] { select(i); });
    select(initialIndex);
}

bool PopupTransparent::init() {
    if (!initWithCCBNode("ccbi/parts/popup/base/PopupTransparent.ccbi", true)) return false;
    setupReturnButton();
    if (getReturnButton()) getReturnButton()->setTextSprite("2d/common/text/common_text_close.png");
    return true;
}

void PopupTransparent::setContainer(SceneNode* node) {
    SceneNode* const container = layout()->getVariable("_nodeContainer");
    if (ASSERTED(container)) container->addChild(node);
}

}  // namespace talvek::parts
