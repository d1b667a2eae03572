#pragma once

#include <functional>
#include <string>

#include "app/parts/BuilderPart.h"
#include "app/parts/Layers.h"
#include "app/scene/BackKeyRecievable.h"
#include "engine/base/Color.h"
#include "lib/Assert.h"

namespace engine {
class ScrollView;
class Sprite;
}  // namespace engine

namespace talvek::parts {

// The game's dialog: a frame with a title, up to four buttons and room for a text or a layout. It darkens what lies
// below, keeps touches and the back key to itself, and ends by its own buttons. Most popups derive from it:
//
//     bool PopupTeam::init() {
//         if (!PopupFrame::init(PopupType::Small, ButtonNum::Two, "ccbi/parts/popup/PopupTeam.ccbi")) return false;
//         setTitle("팀");
//         setButton(ButtonType::Left, ButtonSprite::Close);
//         setButton(ButtonType::Right, ButtonSprite::Confirm);
//         setButtonCallback(ButtonType::Right, [this](PopupFrame*) { save(); });
//         setHandler("_renameButton", [this] { rename(); });
//         return true;
//     }
class PopupFrame : public BuilderPart, public BackKeyRecievable {
public:
    enum class PopupType {
        Small = 1,
        Medium,
        Large,
        LargeWide,
        Wide,
        VerySmall,
        WideIconTitle,
        WideIconTitleEvent,
        SmallBanner,
        MediumBanner
    };
    // One is in the middle, two are left and right. `Close` is a single small one.
    enum class ButtonNum { None, One, Two, Close };
    enum class ButtonType { Left, Right, Center, Close };
    // Captions that are pictures.
    enum class ButtonSprite { Close, Confirm, No, Yes, Ok, Back, Quit, Change, Search };
    // What leads on, and what leads back.
    enum class ButtonColor { Positive, Negative };
    using Callback = std::function<void()>;
    using ButtonCallback = std::function<void(PopupFrame* popup)>;
    static constexpr int TEXT_SIZE = 15;
    static constexpr int Z_ORDER = layer::POPUP, Z_ORDER_TOP = layer::POPUP_TOP;

    static PopupFrame* create(PopupType type, ButtonNum buttons, SceneNode* content = nullptr);
    PopupFrame();
    ~PopupFrame() override;
    bool init(PopupType type, ButtonNum buttons, SceneNode* content = nullptr, const std::string& frameFile = "");
    // With a layout as content; `setHandler` finds its buttons too.
    bool init(PopupType type, ButtonNum buttons, const std::string& contentFile);

    // In the middle of the screen. Null: on the running scene.
    virtual void open(SceneNode* parent = nullptr);
    virtual void close();
    // A callback that closes the popup, if it is still there by then.
    Callback closer();
    // For the popup's owner: when the popup is there, when `close` begins, and when the popup has gone.
    virtual void setOpenCallback(Callback callback) { _openCallback = std::move(callback); }
    virtual void setWillCloseCallback(Callback callback) { _willCloseCallback = std::move(callback); }
    virtual void setCloseCallback(Callback callback) { _closeCallback = std::move(callback); }

    void setTitle(const std::string& text);
    void setTitle(SceneNode* node);
    const std::string& getTitle() const { return _title; }

    // Centred in the frame, beside what is there already. `slot` is a member of the frame.
    void setContent(SceneNode* node, const char* slot = nullptr);
    template <class T>
    T* getContent() const {
        auto* const content = dynamic_cast<T*>(_content.get());
        ASSERTED(content);
        return content;
    }
    // The content, if it is a layout.
    BuilderNode* content() const { return dynamic_cast<BuilderNode*>(_content.get()); }
    void setContentVisible(bool visible);
    // In place of the text before; a long one scrolls. White is outlined. Words may be coloured: "<red:word>".
    void setDetailText(const std::string& text, const Color4B& color = TEXT_COLOR);
    Label* getDetailLabel() const { return _detailLabel; }
    void setColoringEnabled(bool enabled) { _isColoringEnabled = enabled; }
    // Below the text.
    void setSubText(const std::string& text, const Color4B& color, float fontSize, float gap);
    // One at a time, and only in frames that have room for it.
    void setFooterContent(SceneNode* node);
    void setTopShadowPositionY(float y);
    void hideBgAnimation();
    static constexpr Color4B TEXT_COLOR{36, 36, 36, 255};

    // Buttons close the popup unless they have a callback; one that should close it too calls `popup->close()`. The right one,
    // which acts, takes no tap of somebody who has been tapping on that spot since before the popup was there.
    void setButtonVisible(ButtonNum buttons);
    void setButtonCallback(ButtonType type, ButtonCallback callback);
    // A button callback that does this and closes its popup.
    static ButtonCallback closing(Callback action);
    void setButton(ButtonType type, SceneNode* caption);
    void setButton(ButtonType type, ButtonSprite caption);
    void setButton(ButtonType type, const std::string& text, int fontSize = TEXT_SIZE);
    void setButtonColor(ButtonType type, ButtonColor color);
    // The button takes the picture's size.
    void setButtonBgSprite(ButtonType type, const std::string& image);
    void setButtonEnabled(ButtonType type, bool enabled);
    // "" is silent.
    void setButtonSe(ButtonType type, const std::string& sound);
    Control* getButton(ButtonType type) const;
    // What holds the button's caption.
    SceneNode* getButtonNode(ButtonType type) const;
    SceneNode* getYesBtnNode() const { return getButtonNode(ButtonType::Right); }
    SceneNode* getCenterBtnNode() const { return getButtonNode(ButtonType::Center); }
    ButtonType getLastPressed() const { return _lastPressed; }

    // How far parts at the left edge move inwards on screens that are wider than the design.
    static float getMultiResolutionOffsetX();

    bool onBackKeyEventRecieved() override;
    void onBackKeyListenerDestroy() override;
    void setVisible(bool visible) override;
    void onExit() override;

protected:
    // For subclasses, each before the owner's callback: the popup is there; it has gone.
    virtual void didOpen() {}
    virtual void didClose() {}
    // The frame's own first, then the content's.
    SceneNode* findMember(const char* name) const override;
    std::string _openSound = "se_1007";
    // The button that takes no such hasty tap.
    ButtonType _actingButton = ButtonType::Right;

private:
    static constexpr int BUTTON_TYPES = 4;
    enum class State { Built, Opening, Open, Closing, Closed };
    BuilderNode* buttonNode() const;
    void bindButton(ButtonType type);
    void press(ButtonType type);
    void fitClip();
    void addBackground();
    void addModalLayer();
    void onOpened();
    void onClosed();

    std::string _title;
    RefPtr<SceneNode> _content, _contentHolder;
    RefPtr<Label> _detailLabel;
    RefPtr<ScrollView> _detailScrollView;
    RefPtr<Sprite> _background;
    ButtonNum _buttons = ButtonNum::None;
    ButtonCallback _buttonCallbacks[BUTTON_TYPES];
    std::string _buttonSounds[BUTTON_TYPES];
    Callback _willCloseCallback, _closeCallback, _openCallback;
    ButtonType _lastPressed = ButtonType::Close;
    bool _isColoringEnabled = true;
    // Whether the popup takes touches.
    bool _isVisible = false;
    State _state = State::Built;
};

}  // namespace talvek::parts
