#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// A dialog made of any layout, without a class of its own.
class PopupTemplate : public PopupBase {
public:
    static PopupTemplate* createModalWithCcbi(const std::string& layoutFile) { return create(layoutFile, true); }
    static PopupTemplate* createModelessWithCcbi(const std::string& layoutFile) { return create(layoutFile, false); }
    void open(SceneNode* parent) { PopupBase::open(parent, _isModal); }

    void setControlButtonCallback(const std::string& member, std::function<void()> callback);
    // One of these buttons is always chosen, and can't be pressed then. Tells which, the first one too.
    void treatAsRadio(const std::vector<std::string>& members, int initialIndex, std::function<void(int index)> onSelect);

private:
    static PopupTemplate* create(const std::string& layoutFile, bool isModal);
    bool _isModal = true;
};

// Only a return button, and room for a node.
class PopupTransparent : public PopupBase {
public:
    static PopupTransparent* create() { return make<PopupTransparent>(); }
    bool init() override;
    void setContainer(SceneNode* node);
};

}  // namespace talvek::parts
