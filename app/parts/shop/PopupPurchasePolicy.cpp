/*
 * Fills one popup layout in two ways: a plain explanation, or a form for the year and month of
 * birth. A tap on a field opens the keyboard, whose result is checked and written into the label.
 * The labels are the form's store, so the register button reads the numbers back out of them and
 * hands them on as one text. setBirthday takes the same text apart again, which lets a caller
 * reopen the form with what was entered before.
 */
#include "app/parts/shop/PopupPurchasePolicy.h"

#include <cstdlib>
#include <ctime>
#include "app/parts/cell/TapListener.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/Localized.h"
#include "lib/UnixTime.h"
#include "lib/cc/Members.h"
#include "lib/platform/Keyboard.h"

namespace talvek::parts {

namespace {

constexpr auto YEAR = "_yearLabel", MONTH = "_monthLabel";
constexpr int OLDEST = 101, MONTHS = 12;
constexpr int PHONE_KEYS = 3;
constexpr uint8_t EXAMPLE_OPACITY = 128, OPAQUE = 255;

long leadingNumber(const std::string& text) { return std::strtol(text.c_str(), nullptr, 10); }

}  // namespace

// Keyboard is only forward declared in the header. The constructor and destructor are defined
// here, where the type is complete, because unique_ptr needs that to delete it.
PopupPurchasePolicy::PopupPurchasePolicy() = default;
PopupPurchasePolicy::~PopupPurchasePolicy() = default;

bool PopupPurchasePolicy::init(State state) {
    const bool asks = state == State::RegisterBirthday;
    if (!PopupFrame::init(PopupType::Medium, asks ? ButtonNum::Two : ButtonNum::One,
                          "ccbi/parts/shop/cesa/PopupPurchasePolicy.ccbi"))
        return false;
    showMembers(content(), asks, {"_registerNode"});
    showMembers(content(), !asks, {"_explainNode"});
    content()->setLabelText(YEAR, " 예:1987");
    content()->setLabelText(MONTH, "예:12");
    // The examples are shown at half opacity to tell them from entries; showValue makes a label
    // opaque once it holds a real number.
    for (const char* const label : {YEAR, MONTH}) content()->getVariable(label)->setOpacity(EXAMPLE_OPACITY);
    if (asks)
        initRegisterBirthdayState();
    else
        initPolicyState();
    return true;
}

void PopupPurchasePolicy::initPolicyState() {
    setTitle("무지개석 구입 한도액에 관해서");
    setButton(ButtonType::Center, ButtonSprite::Confirm);
}

void PopupPurchasePolicy::initRegisterBirthdayState() {
    setTitle("생년월일 등록");
    setButton(ButtonType::Left, ButtonSprite::Close);
    setButton(ButtonType::Right, Sprite::create("2d/common/btn/btn_text_register.png"));
    // The handler is looked up at the tap, not now, so it can still be set after creation. Without
    // one the popup just closes.
    setButtonCallback(ButtonType::Left,
                      [this](PopupFrame*) { _onCloseButtonTouched ? call(_onCloseButtonTouched, this) : close(); });
    setButtonCallback(ButtonType::Right, [this](PopupFrame*) { submit(); });

    _keyboard = std::make_unique<Keyboard>();
    _keyboard->inputMode = PHONE_KEYS;
    addTapListener(content()->getVariable(YEAR)->getParent(), [this](Touch*) {
        const int year = UnixTime::getInstance()->getLocalTime(std::time(nullptr), true).tm_year;
        edit(YEAR, year - OLDEST, year - 1);
    });
    addTapListener(content()->getVariable(MONTH)->getParent(), [this](Touch*) { edit(MONTH, 1, MONTHS); });
}

void PopupPurchasePolicy::edit(const char* label, int minimum, int maximum) {
    // The one keyboard serves both fields, so its handler is replaced before each opening. It
    // keeps the label's name as a pointer, which must therefore be a constant such as YEAR or
    // MONTH. The range is checked before the cast to int: month 13 or an empty text, which reads
    // as 0, shows the error and leaves the label as it was.
    _keyboard->onDone = [this, label, minimum, maximum](const std::string& text) {
        const long value = leadingNumber(text);
        if (value < minimum || value > maximum) return showInputError();
        showValue(label, int(value));
    };
    _keyboard->open();
}

void PopupPurchasePolicy::showValue(const char* label, int value) {
    content()->setLabelText(label, std::to_string(value));
    content()->getVariable(label)->setOpacity(OPAQUE);
}

// An untouched label still holds its example. That does not begin with a digit, so " 예:1987" reads
// as 0 and not as 1987.
int PopupPurchasePolicy::valueOf(const char* label) const {
    return int(leadingNumber(std::string(content()->getVariableAs<Label*>(label)->getString())));
}

void PopupPurchasePolicy::setBirthday(const std::string& text) {
    // "1998년7월" gives 1998, since reading stops at the separator, and then 7 from the rest. A text
    // without the separator, such as the empty one of a first entry, leaves the examples in place.
    const std::string separator = "년";
    const size_t end = text.find(separator);
    if (end == std::string::npos) return;
    showValue(YEAR, int(leadingNumber(text)));
    showValue(MONTH, int(leadingNumber(text.substr(end + separator.size()))));
}

void PopupPurchasePolicy::submit() {
    const int year = valueOf(YEAR), month = valueOf(MONTH);
    // 0 means that the field was never filled in.
    if (year == 0 || month == 0) return showInputError();
    if (ASSERTED(_onRegisterButtonTouched)) call(_onRegisterButtonTouched, format("%d년%d월", year, month));
}

void PopupPurchasePolicy::showInputError() {
    PopupFrame* const popup = PopupUtil::showTextPopup(localized(Localized::CONFIRM),
                                                       "생년월일이 정상적으로 입력되지 않았습니다.\n다시 입력해 주세요.");
    popup->setButton(ButtonType::Center, ButtonSprite::Close);
    popup->setButtonColor(ButtonType::Center, ButtonColor::Negative);
}

}  // namespace talvek::parts
