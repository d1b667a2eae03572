#pragma once

#include <functional>
#include <string>

#include "app/parts/BuilderPart.h"
#include "app/scene/BackKeyRecievable.h"

namespace talvek::parts {

class ButtonReturn;

// A dialog with a look of its own: any layout over a darkened screen, shown and removed at once. For the first half
// second it takes no touches or keys, so that a hasty second tap does no harm.
class PopupBase : public BuilderPart, public BackKeyRecievable {
public:
    enum class Type { Small, Medium, Large, Ellipse };
    // Only the small one has two.
    enum class ButtonNum { One, Two };

    static PopupBase* create(Type type, ButtonNum buttons = ButtonNum::One);
    ~PopupBase() override;
    // A layout with a return button at its side.
    virtual bool init(const std::string& layoutFile);
    // Without one. A layout that is not centred begins at the lower left corner of the screen.
    virtual bool initWithCCBNode(const std::string& layoutFile, bool isCentred);
    // One of the standard dialogs.
    virtual bool init(Type type, ButtonNum buttons);

    // A modal one keeps all touches from what lies below.
    virtual void open(SceneNode* parent, bool isModal = true);
    virtual void close();
    std::function<void(PopupBase* popup)> closeCallback;
    // A tap beside the dialog, if it is modal.
    std::function<void()> outsideTapCallback;

    // For the standard dialogs. An empty left one closes.
    std::function<void()> leftButtonCallback, rightButtonCallback;
    void setTitle(const std::string& text);
    void setDetail(const std::string& text);
    void addContent(SceneNode* node);

    void setupReturnButton();
    ButtonReturn* getReturnButton() const { return _returnButton; }
    void setReturnButtonEnable(bool isEnabled);
    void hideBackGround(bool isHidden);
    void setCloseSoundEnabled(bool isEnabled) { _hasCloseSound = isEnabled; }

    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;
    void onEnter() override;

private:
    void initCommon();
    bool load(const std::string& layoutFile);
    void centre();
    void addModalLayer();
    // The dialog's box: what lies beside it is outside.
    const SceneNode* box() const;

    RefPtr<SceneNode> _background;
    ButtonReturn* _returnButton = nullptr;
    bool _hasCloseSound = true;
    bool _isClosed = false;
};

}  // namespace talvek::parts
