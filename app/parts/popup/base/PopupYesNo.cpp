#include "app/parts/popup/base/PopupYesNo.h"

#include "engine/text/Label.h"
#include "lib/cc/LabelUtil.h"

namespace talvek::parts {

PopupYesNo* PopupYesNo::createWithText(const std::string& text) {
    auto* const popup = make<PopupYesNo>();
    if (popup) popup->setText(text);
    return popup;
}

bool PopupYesNo::init() {
    if (!initWithCCBNode("ccbi/parts/popup/base/PopupYesNo.ccbi", true)) return false;
    if (SceneNode* const single = layout()->getVariable("oneButtonNode")) single->setVisible(false);
    setHandler("yes", [this] { call(yesCallback), close(); });
    setHandler("no", [this] { call(noCallback), close(); });
    return true;
}

void PopupYesNo::setText(const std::string& text) {
    auto* const label = layout()->getVariableAs<Label*>("text");
    if (!label) return;
    setBlackOutLine(label, 2);
    LabelUtil::setColoringStringDirect(label, text, Color3B::WHITE);
}

bool PopupBasic::init() {
    if (!SceneNode::init()) return false;
    _popup = make<PopupYesNo>();
    if (!_popup) return false;
    setContentSize(_popup->getContentSize());
    return true;
}

void PopupBasic::open(SceneNode* parent, PopupBase::ButtonNum buttons) {
    parent->addChild(this);
    _popup->open(this);
    const bool isSingle = buttons == PopupBase::ButtonNum::One;
    _popup->layout()->getVariable("oneButtonNode")->setVisible(isSingle);
    _popup->layout()->getVariable("twoButtonNode")->setVisible(!isSingle);
    _popup->setHandler("ok", whileAlive(this, [this] { call(okCallback), _popup->close(); }));
}

}  // namespace talvek::parts
