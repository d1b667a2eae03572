/*
 * Builds a dialog from a frame layout and takes it through its states from Built to Closed. The
 * setters look up members of that layout, so they need a successful init first. A tap on a button
 * ends in press, and so does the back key, which sends a button the event of a tap; press then
 * runs the button's callback or closes the popup. open and close play the "in" and "out"
 * animations, whose ends tell first the subclass and then the owner. lastChange is shared by the
 * popups, so that press can tell a fresh tap from one begun before.
 */
#include "app/parts/popup/base/PopupFrame.h"

#include <algorithm>

#include "app/parts/cell/TapListener.h"
#include "app/parts/popup/base/OnTop.h"
#include "app/scene/SceneManager.h"
#include "engine/action/Actions.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/widget/ControlButton.h"
#include "engine/widget/ScrollView.h"
#include "lib/Audio.h"
#include "lib/cc/LabelUtil.h"
#include "lib/cc/LayoutNodes.h"
#include "lib/cc/ScrollBar.h"

namespace talvek::parts {

namespace {

// Indexed by PopupType less Small, so the order must follow the enum: SmallBanner is 9, 9 - 1 = 8,
// which gives "SmallBanner". The two WideIconTitle types share one layout file, and init changes
// the pictures for the event one.
constexpr const char* FRAMES[] = {"Small",     "Medium",        "Large",         "LargeWide",   "Wide",
                                  "VerySmall", "WideIconTitle", "WideIconTitle", "SmallBanner", "MediumBanner"};
// In the order of ButtonSprite. A new caption needs an entry at the same place in both, and a
// picture whose file name ends in it.
constexpr const char* CAPTIONS[] = {"n_close", "p_confirm", "n_no", "p_yes", "p_ok", "n_back", "n_quit", "p_change", "p_search"};
// In the order of ButtonType, like the two tables below. init copies the whole table into
// _buttonSounds, which has four places, so it must not grow without BUTTON_TYPES.
constexpr const char* DEFAULT_SOUNDS[] = {"se_1004", "se_1015", "se_1004", "se_1004"};
constexpr const char* BUTTONS[] = {"_leftButton", "_rightButton", "_centerButton", "_closeButton"};
constexpr const char* BUTTON_NODES[] = {"_leftButtonNode", "_rightButtonNode", "_centerButtonNode", "_closeButtonNode"};
constexpr auto BACKGROUND_IMAGE = "2d/common/fullColorBG/common_fullBlack.png";
constexpr auto CAPTION_NAME = "PopupFrame::setButton::BUTTON_NAME";
constexpr auto FOOTER_NAME = "PopupFrame::setFooterContent";
constexpr auto FONT = "fonts/TBPGothic-U.ttf";
constexpr float DESIGN_WIDTH = 320;
constexpr float OUTLINE = 2;
constexpr float TEXT_MARGIN = 10;
// In pixels.
constexpr float LINE_HEIGHT = 40;
// When a popup was last opened or closed: another one may have come to lie under the finger.
double lastChange = 0;

Label* createOutlinedLabel(const std::string& text, int size) {
    Label* const label = Label::create(text, FONT, size);
    label->setOutline(Color4B::BLACK, OUTLINE);
    return label;
}

// White text gets the black outline; another colour is set plainly and has no outline.
void setTextColor(Label* label, const Color4B& color) {
    if (color == Color4B::WHITE)
        label->setOutline(Color4B::BLACK, OUTLINE);
    else
        label->setTextColor(color);
}

// A missing layout or member is passed over in silence, as frames differ in the parts they have.
void show(const BuilderNode* layout, const char* member, bool visible) {
    SceneNode* const node = layout ? layout->getVariable(member) : nullptr;
    if (node) node->setVisible(visible);
}

// The bar comes with a title; empty, it would look like a fault.
void showTitleBar(const BuilderNode* layout, bool visible) {
    for (const char* member : {"_titleBar", "_topShadow"}) show(layout, member, visible);
}

}  // namespace

// --- Made.

PopupFrame* PopupFrame::create(PopupType type, ButtonNum buttons, SceneNode* content) {
    return make<PopupFrame>(type, buttons, content);
}

PopupFrame::PopupFrame() = default;

// The manager must not keep a handler that is gone. The call names the class because a destructor
// doesn't reach overrides in subclasses anyway.
PopupFrame::~PopupFrame() {
    PopupFrame::onBackKeyListenerDestroy();
    // Opened on something that never came on stage.
    if (_state == State::Opening) scene::Manager::getInstance()->setBackKeyEnabled(true);
}

// The content is loaded before the frame, so a layout that can't be read ends init before anything
// has been built.
bool PopupFrame::init(PopupType type, ButtonNum buttons, const std::string& contentFile) {
    auto* const content = BuilderNode::createFromFile(contentFile.c_str());
    return ASSERTED(content) && init(type, buttons, content);
}

// The layout has to be set before the steps that follow, since they find their nodes through it.
// Without content the frame is still valid, and setContent or setDetailText can fill it later.
bool PopupFrame::init(PopupType type, ButtonNum buttons, SceneNode* content, const std::string& frameFile) {
    if (!SceneNode::init()) return false;
    setLocalZOrder(Z_ORDER);
    std::copy(std::begin(DEFAULT_SOUNDS), std::end(DEFAULT_SOUNDS), _buttonSounds);

    // Must come before the table is read: a number cast to PopupType could otherwise point outside
    // FRAMES.
    if (!ASSERTED(type >= PopupType::Small && type <= PopupType::MediumBanner)) return false;
    const std::string kind = FRAMES[int(type) - int(PopupType::Small)];
    const std::string file = frameFile.empty() ? "ccbi/parts/popup/frame/PopupFrame" + kind + ".ccbi" : frameFile;
    auto* const frame = BuilderNode::createFromFile(file.c_str());
    if (!ASSERTED(frame)) return false;
    setLayout(frame, 1);
    setButtonVisible(buttons);
    // Hidden until a setTitle call brings a title.
    showTitleBar(frame, false);
    if (type == PopupType::WideIconTitleEvent) {
        frame->setSpriteTexture("_bgSprite", "2d/battleCharacter/battle_character_bg_orange.png");
        frame->setSpriteTexture("_iconSprite", "2d/home/home_icon_event.png");
    }
    // All four are bound whatever `buttons` says, so setButtonVisible may switch to others later
    // without binding anew. Buttons that the frame lacks are skipped.
    for (const auto button : {ButtonType::Left, ButtonType::Right, ButtonType::Center, ButtonType::Close}) bindButton(button);
    setContent(content);
    fitClip();
    addBackground();
    addModalLayer();
    return true;
}

// Narrows the clip to the visible width. With a clip of 400 on a screen of 320 the excess is 80:
// the clip becomes 320 wide and moves 40 to the right, which keeps the middle of a left-anchored
// clip where it was. A clip that fits is left alone.
void PopupFrame::fitClip() {
    SceneNode* const clip = layout()->getVariable("_clip");
    if (!ASSERTED(clip)) return;
    const Size size = clip->getContentSize();
    const float excess = size.width - Engine::getInstance()->visibleSize().width;
    if (excess <= 0) return;
    clip->setContentSize({size.width - excess, size.height});
    clip->setPositionX(clip->getPositionX() + excess / 2);
}

void PopupFrame::addBackground() {
    auto* const background = make<SpriteScaleFit>();
    background->setMode(SpriteScaleFit::Cover);
    background->setTexture(BACKGROUND_IMAGE);
    background->runAction(FadeIn::create(0.05f));
    addChild(background, 0);
    // Kept so that close can take the darkening away at once, while the frame still plays its
    // "out" animation.
    _background = background;
}

void PopupFrame::addModalLayer() {
    addModalListener(this, [this](Touch*) { return _isVisible; });
}

// --- Opened and closed.

void PopupFrame::open(SceneNode* parent) {
    // Without a parent or a running scene open returns here, before the state, the sound or the
    // back key has been touched.
    if (!parent) parent = Engine::getInstance()->runningScene();
    if (!ASSERTED(parent)) return;
    // press measures taps against this moment.
    lastChange = Engine::getInstance()->seconds();
    Audio::getInstance()->playSE(_openSound);
    addOnTop(parent, this);
    setContentVisible(true);
    _state = State::Opening;
    // Off for the length of the animation. Every way out of Opening has to turn it on again:
    // onOpened, close, onExit and the destructor each do so.
    scene::Manager::getInstance()->setBackKeyEnabled(false);
    runAnimation("in", [this] { onOpened(); });
    setWorldPosition(Vec2(Engine::getInstance()->visibleSize()) / 2);
}

void PopupFrame::onOpened() {
    // Set before the hooks run, so that a close called from one of them doesn't take the popup for
    // one that is still opening.
    _state = State::Open;
    // didOpen or the owner's callback may drop the last reference, and the lines after them still
    // use the popup.
    const RefPtr<PopupFrame> kept(this);
    didOpen();
    call(_openCallback);
    auto* const manager = scene::Manager::getInstance();
    manager->addBackKeyHandler(this, true);
    manager->setBackKeyEnabled(true);
}

// A second call does nothing, be it from another tap or from the callback below.
void PopupFrame::close() {
    if (_state == State::Closing || _state == State::Closed) return;
    const RefPtr<PopupFrame> kept(this);
    // Has to look at the state before the next line overwrites it: onOpened would otherwise have
    // been the one to give the back key back.
    if (_state == State::Opening) scene::Manager::getInstance()->setBackKeyEnabled(true);
    // Set before _willCloseCallback is called, so a close from inside that callback returns at the
    // top.
    _state = State::Closing;
    // Closing counts as a change too, because the popup below now lies under the finger.
    lastChange = Engine::getInstance()->seconds();
    setContentVisible(false);
    call(_willCloseCallback);
    if (_background) _background->removeFromParent();
    _background = nullptr;
    runAnimation("out", [this] {
        // The owner's callback and removeFromParent may each drop the last reference. onClosed
        // comes first, so the onExit that the removal brings finds the state Closed and doesn't
        // report again.
        const RefPtr<PopupFrame> kept(this);
        onClosed();
        removeFromParent();
    });
    resetHandlers();
}

// Calls the virtual close, so a subclass that overrides it gets its own version.
PopupFrame::Callback PopupFrame::closer() {
    return whileAlive(this, [this] { close(); });
}

// Reached from the end of the "out" animation or from onExit, whichever is first; the check on the
// state lets only the first one report.
void PopupFrame::onClosed() {
    if (_state == State::Closed) return;
    _state = State::Closed;
    didClose();
    // The member is emptied before the call, so the callback runs once, and one that it sets
    // meanwhile isn't lost. The function itself lives until the call returns, even if the popup is
    // let go in it.
    call(std::exchange(_closeCallback, nullptr));
}

void PopupFrame::onExit() {
    BuilderPart::onExit();
    // It went with its parent.
    if (_state == State::Opening) scene::Manager::getInstance()->setBackKeyEnabled(true);
    // Taken off the stage in the middle of closing, the popup can't count on the end of its
    // animation, so the owner is told now. A popup removed while it is Open reports no close.
    if (_state == State::Closing) onClosed();
}

void PopupFrame::setVisible(bool visible) {
    BuilderPart::setVisible(visible);
    _isVisible = visible;
}

bool PopupFrame::onBackKeyEventRecieved() {
    if (!isVisible() || !_isVisible) return true;
    // Indexed by ButtonNum: One presses Center, Two presses Left and Close presses Close. The
    // first entry only fills the place of None, which the next line handles without the table.
    constexpr ButtonType PRESSED[] = {ButtonType::Close, ButtonType::Center, ButtonType::Left, ButtonType::Close};
    Control* const button = _buttons == ButtonNum::None ? nullptr : getButton(PRESSED[int(_buttons)]);
    // Sent as the event of a tap, so it goes through the handler from bindButton and has the same
    // sound and callback.
    if (button) button->sendEvent(Control::TouchUpInside);
    return true;
}

void PopupFrame::onBackKeyListenerDestroy() { scene::Manager::getInstance()->removeBackKeyHandler(this); }

// --- Title and content.

void PopupFrame::setTitle(const std::string& text) {
    // Only this overload changes what getTitle returns; a title given as a node leaves the old
    // text in place.
    _title = text;
    setTitle(createOutlinedLabel(text, TEXT_SIZE));
    // Must follow the call above, which shows the bar for any node, even a label without text.
    showTitleBar(layout(), !text.empty());
}

void PopupFrame::setTitle(SceneNode* node) {
    SceneNode* const holder = layout()->getVariable("_titleNode");
    if (!ASSERTED(holder)) return;
    holder->removeAllChildren();
    holder->addChild(node);
    showTitleBar(layout(), true);
}

void PopupFrame::setContent(SceneNode* node, const char* slot) {
    if (!node) return;
    // The last node added counts as the content. After a label has been added, content() looks at
    // that label and findMember no longer reaches into a layout added before it.
    _content = node;
    // The holder is made once, so `slot` matters only for the first node; later ones join it
    // there.
    if (!_contentHolder) {
        SceneNode* const parent = layout()->getVariable(slot ? slot : "contentNode");
        if (!ASSERTED(parent)) return;
        _contentHolder = SceneNode::create();
        parent->addChild(_contentHolder);
    }
    _contentHolder->addChild(node);
}

void PopupFrame::setContentVisible(bool visible) {
    show(layout(), "_clip", visible);
    show(layout(), "_titleNode", visible);
    // The holder may hang in a slot outside "_clip", so it is switched on its own.
    if (_contentHolder) _contentHolder->setVisible(visible);
}

void PopupFrame::setDetailText(const std::string& text, const Color4B& color) {
    // A long text lies inside its scroll view and goes with it; a short one was added as content
    // and is removed itself.
    if (_detailScrollView)
        _detailScrollView->removeFromParent();
    else if (_detailLabel)
        _detailLabel->removeFromParent();
    // If the old view stayed here, the next call would remove that one again and leave a short
    // label standing.
    _detailScrollView = nullptr;

    SceneNode* const clip = layout()->getVariable("_clip");
    _detailLabel = Label::create("", FONT, TEXT_SIZE);
    // A fixed width with height 0 lets the text wrap and the label grow downwards. A clip 300 wide
    // leaves 300 - 2 * 10 = 280 for the text.
    if (clip) _detailLabel->setDimensions(clip->getContentSize().width - 2 * TEXT_MARGIN, 0);
    _detailLabel->setBreakAnywhere(true);
    setTextColor(_detailLabel, color);
    _detailLabel->setLineHeight(LINE_HEIGHT);
    _detailLabel->setAlignment(HorizontalAlign::Center, VerticalAlign::Center);
    _detailLabel->setString(text);
    if (_isColoringEnabled) LabelUtil::setColoringStringDirect(_detailLabel, text, Color3B::WHITE);

    // Measured only now, when width, line height and text are set, since each of them changes the
    // height. A text exactly as high as the clip still counts as fitting; without a clip it is
    // never scrolled.
    if (!clip || _detailLabel->getContentSize().height <= clip->getContentSize().height) return setContent(_detailLabel);
    _detailScrollView = ScrollView::create(clip->getContentSize(), _detailLabel);
    clip->addChild(_detailScrollView);
    ScrollBar::create(_detailScrollView);
}

void PopupFrame::setSubText(const std::string& text, const Color4B& color, float fontSize, float gap) {
    // With no text to stand below, this becomes the detail text itself, and `fontSize` and `gap`
    // have no effect.
    if (!_detailLabel) return setDetailText(text, color);
    Label* const label = Label::create("", FONT, int(fontSize));
    label->setDimensions(_detailLabel->dimensions().width, 0);
    setTextColor(label, color);
    label->setAlignment(HorizontalAlign::Center, VerticalAlign::Center);
    LabelUtil::setColoringStringDirect(label, text, Color3B::WHITE);
    // Anchored at the top edge, so its position is where the first line starts and more lines grow
    // downwards.
    label->setAnchor({0.5f, 1});
    constexpr float SPACE = 8;
    label->setPositionY(_detailLabel->getPositionY() - _detailLabel->getContentSize().height / 2 - SPACE - gap);
    _detailLabel->setPositionY(_detailLabel->getPositionY() + label->getContentSize().height / 2);
    setContent(label);
}

void PopupFrame::setFooterContent(SceneNode* node) {
    SceneNode* const footer = layout()->getVariable("_footerNode");
    if (!footer) return;
    // Found by name, so only a footer set here before is replaced and the layout's own children
    // stay.
    footer->removeChildByName(FOOTER_NAME);
    node->setName(FOOTER_NAME);
    footer->addChild(node);
}

void PopupFrame::setTopShadowPositionY(float y) {
    if (SceneNode* const shadow = layout()->getVariable("_topShadow")) shadow->setPositionY(y);
}

void PopupFrame::hideBgAnimation() { show(layout(), "_animation", false); }

SceneNode* PopupFrame::findMember(const char* name) const {
    SceneNode* const own = BuilderPart::findMember(name);
    // The content is asked only when the frame has no such member, so for a name that both use the
    // frame's node wins.
    return own || !content() ? own : content()->getVariable(name);
}

// On a screen 400 wide this is (400 - 320) / 2 = 40, at the design width it is 0, and a narrower
// screen gives a negative offset.
float PopupFrame::getMultiResolutionOffsetX() { return (Engine::getInstance()->visibleSize().width - DESIGN_WIDTH) / 2; }

// --- Buttons.

BuilderNode* PopupFrame::buttonNode() const { return layout()->getVariableAs<BuilderNode*>("buttonNode"); }

Control* PopupFrame::getButton(ButtonType type) const {
    // As size_t a negative value becomes huge, so this one comparison covers both ends of the
    // table.
    if (size_t(type) >= std::size(BUTTONS)) return nullptr;
    // The close button belongs to the frame itself, the other three to the layout nested in it as
    // "buttonNode". getButtonNode follows the same split.
    const BuilderNode* const holder = type == ButtonType::Close ? layout() : buttonNode();
    return holder ? holder->getVariableAs<Control*>(BUTTONS[int(type)]) : nullptr;
}

SceneNode* PopupFrame::getButtonNode(ButtonType type) const {
    if (size_t(type) >= std::size(BUTTON_NODES)) return nullptr;
    const BuilderNode* const holder = type == ButtonType::Close ? layout() : buttonNode();
    return holder ? holder->getVariable(BUTTON_NODES[int(type)]) : nullptr;
}

void PopupFrame::bindButton(ButtonType type) {
    if (Control* const button = getButton(type))
        listener()->set(button, [this, type](Control*, Control::EventType) { press(type); });
}

void PopupFrame::press(ButtonType type) {
    // The tap goes on with some that were meant for what lay there before. The first of them may have opened the popup, in one
    // and the same frame.
    const double since = Engine::getInstance()->dispatcher()->tappingSince();
    // Drops a tap on the acting button when the tapping began no later than the last change.
    // Tapping since 10.0 with a popup opened at 10.4 makes a tap at 10.6 do nothing; had the
    // tapping begun at 10.5, it would count. Equal times are dropped too, for the tap that opened
    // the popup itself. The last condition lets a tap through if its tapping starts at this very
    // moment.
    if (type == _actingButton && since <= lastChange && since < Engine::getInstance()->seconds()) return;
    // The callback may close the popup and let go of it while this method is still running.
    const RefPtr<PopupFrame> kept(this);
    // Stored before the callback, so that this and the close callbacks can ask getLastPressed.
    _lastPressed = type;
    const std::string& sound = _buttonSounds[int(type)];
    if (!sound.empty()) Audio::getInstance()->playSE(sound);
    const ButtonCallback& callback = _buttonCallbacks[int(type)];
    if (!callback) return close();
    call(callback, this);
}

void PopupFrame::setButtonVisible(ButtonNum buttons) {
    if (!ASSERTED(buttons >= ButtonNum::None && buttons <= ButtonNum::Close)) return;
    // Remembered for the back key, which chooses its button by this.
    _buttons = buttons;
    show(buttonNode(), "_oneButtonNode", buttons == ButtonNum::One);
    show(buttonNode(), "_twoButtonNode", buttons == ButtonNum::Two);
    show(layout(), "_closeButtonNode", buttons == ButtonNum::Close);
    // The small close button gets its picture here; the others stay without a caption until
    // setButton.
    if (buttons == ButtonNum::Close) setButton(ButtonType::Close, ButtonSprite::Close);
}

// An empty callback brings back the default, by which the button closes the popup.
void PopupFrame::setButtonCallback(ButtonType type, ButtonCallback callback) {
    _buttonCallbacks[int(type)] = std::move(callback);
}

PopupFrame::ButtonCallback PopupFrame::closing(Callback action) {
    return [action = std::move(action)](PopupFrame* popup) {
        // The action runs while the popup is still open. press holds a reference meanwhile, so
        // `popup` is valid for the close even if the action removed it.
        call(action);
        popup->close();
    };
}

void PopupFrame::setButton(ButtonType type, SceneNode* caption) {
    SceneNode* const holder = getButtonNode(type);
    if (!holder) return;
    // Only the caption put here before is taken away; other children of the holder stay.
    holder->removeChildByName(CAPTION_NAME);
    caption->setName(CAPTION_NAME);
    holder->addChild(caption);
    caption->setPositionY(2);
}

void PopupFrame::setButton(ButtonType type, ButtonSprite caption) {
    if (!ASSERTED(size_t(caption) < std::size(CAPTIONS))) return;
    // Confirm is 1, which gives "p_confirm" and so the picture common_text_btn_p_confirm.png.
    const std::string name = CAPTIONS[int(caption)];
    setButton(type, Sprite::create("2d/common/09_text/btn/common_text_btn_" + name + ".png"));
}

void PopupFrame::setButton(ButtonType type, const std::string& text, int fontSize) {
    setButton(type, createOutlinedLabel(text, fontSize));
}

void PopupFrame::setButtonColor(ButtonType type, ButtonColor color) {
    if (!ASSERTED(color == ButtonColor::Positive || color == ButtonColor::Negative)) return;
    auto* const button = dynamic_cast<engine::ControlButton*>(getButton(type));
    if (!button) return;
    // The middle button has pictures of its own width. A positive right button gets
    // common_btn_sub_m_p_w226.png, a positive middle one common_btn_sub_m_p_w374.png.
    const std::string width = type == ButtonType::Center ? "w374" : "w226";
    const std::string kind = color == ButtonColor::Positive ? "p_" : "n_";
    button->setBackground("2d/common/01_btn/common_btn_sub_m_" + kind + width + ".png");
}

void PopupFrame::setButtonBgSprite(ButtonType type, const std::string& image) {
    auto* const button = dynamic_cast<engine::ControlButton*>(getButton(type));
    if (!button) return;
    button->setBackground(image);
    // Has to follow setBackground, because the size is read from the picture that is set by then.
    button->setPreferredSize(button->naturalSize(Control::State::Normal));
}

void PopupFrame::setButtonEnabled(ButtonType type, bool enabled) {
    if (Control* const button = getButton(type)) button->setEnabled(enabled);
}

// Replaces the default from DEFAULT_SOUNDS. press reads it at each tap, so it may change while the
// popup is open.
void PopupFrame::setButtonSe(ButtonType type, const std::string& sound) { _buttonSounds[int(type)] = sound; }

}  // namespace talvek::parts
