/*
 * Checks the popups in which the player types a text: two for names, one for a search and one for
 * an invitation. The tests call the keyboard's doneCallback themselves and then press the button
 * that leads on. What the owner is told lands in received, so a refused text shows as a callback
 * that never came or, for a fighter, as the name it had before.
 */
#include "app/parts/character/PopupBattleCharacterNameEntry.h"
#include "app/parts/guild/PopupInviteGuild.h"
#include "app/parts/popup/PopupGenericTextInput.h"
#include "app/parts/tutorial/PopupNameEntry.h"
#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

using Button = PopupFrame::ButtonType;

const Sample SAMPLES[] = {
    {"PopupNameEntry",
     [] {
         auto* const popup = PopupNameEntry::create(nullptr);
         popup->_keyboard.doneCallback("벨모라");
         return popup;
     }},
    {"PopupBattleCharacterNameEntry", [] { return PopupBattleCharacterNameEntry::create("벨모라", nullptr); }},
    {"PopupGenericTextInput",
     [] {
         auto* const popup = PopupGenericTextInput::create();
         popup->setTitle("길드ID 검색");
         popup->_explainLabel->setString("찾고 싶은 길드의 길드ID를 입력해주세요.");
         return popup;
     }},
    {"PopupInviteGuild",
     [] {
         auto* const popup = PopupInviteGuild::create();
         popup->setUserName("벨모라");
         return popup;
     }},
};

struct TextInputsTest : PartsTest {
    void SetUp() override {
        PartsTest::SetUp();
        // The one forbidden word that the tests below try to enter.
        buildRules(R"({"mNgWord": [{"word": "바보"}]})");
    }
    // Types a text and presses the button that leads on. Gives what the owner was told.
    std::string enter(PopupTextInput* popup, const std::string& text, Button button = Button::Right) {
        // Marks that nothing was told, which an empty string couldn't do, as that might be a text
        // received.
        received = "-";
        popup->_keyboard.doneCallback(text);
        popup->getButton(button)->sendEvent(Control::TouchUpInside);
        return received;
    }
    std::function<void(const std::string&)> receive = [this](const std::string& text) { received = text; };
    std::string received;
};

}  // namespace

TEST_F(TextInputsTest, ANameThatIsRefusedLeavesTheOneBefore) {
    // Columns are the typed text, the name the player gets and the name the fighter gets. An empty
    // player means refused, "처음" is the fighter's old name. Spaces inside are dropped for the
    // player but kept for the fighter. Eight letters pass and nine don't; a wide space counts as
    // blank, and a forbidden word is found inside a longer one.
    struct {
        const char *typed, *player, *fighter;
    } const cases[] = {
        {" 벨 모라\n", "벨모라", "벨 모라"},
        {"가나다라마바사아", "가나다라마바사아", "가나다라마바사아"},
        {"가나다라마바사아자", "", "처음"},
        {" \u3000 ", "", "처음"},
        {"이바보", "", "처음"},
    };
    for (const auto& [typed, player, fighter] : cases) {
        const RefPtr<PopupNameEntry> first = PopupNameEntry::create(receive);
        first->open();
        settle();
        EXPECT_EQ(enter(first, typed, Button::Center), *player ? player : "-") << typed;
        settle();
        // The popup for the player closes only with a valid name, and otherwise stays for another
        // try.
        EXPECT_EQ(first->isOnStage(), !*player) << typed;
        auto* const second = PopupBattleCharacterNameEntry::create("처음", receive);
        second->open();
        settle();
        EXPECT_EQ(enter(second, typed), fighter) << typed;
        // A new scene clears away what is still open before the next round.
        stage.show(Scene::create());
    }
}

TEST_F(TextInputsTest, ASearchNeedsATextAndCutsALongOne) {
    auto* const popup = PopupGenericTextInput::create();
    popup->decideButtonCallback = receive;
    popup->setTextLength(10);
    popup->open();
    settle();
    popup->_keyboard.doneCallback("123");
    // The blank text takes the place of "123", so the button must be disabled again.
    popup->_keyboard.doneCallback(" ");
    EXPECT_FALSE(popup->getButton(Button::Right)->isEnabled());
    EXPECT_EQ(enter(popup, "바보"), "-");
    // Twelve digits are cut to the ten set above and not refused.
    EXPECT_EQ(enter(popup, "123456789012"), "1234567890");
}

TEST_F(TextInputsTest, AnInvitationStaysOpenAndHasAMessageFromTheStart) {
    auto* const popup = PopupInviteGuild::create();
    popup->decideButtonCallback = receive;
    popup->open();
    settle();
    // Pressed before anything was typed, so the text received is the message the popup brings
    // along.
    tap(popup->getButton(Button::Right));
    settle();
    EXPECT_EQ(received, "우리 길드에 오지 않으실래요?\n함께 즐겁게 힘냅시다.");
    // One letter above the limit of 60 is cut off. An empty text, in contrast, is not sent at all.
    EXPECT_EQ(enter(popup, std::string(61, 'a')), std::string(60, 'a'));
    EXPECT_EQ(enter(popup, ""), "-");
    EXPECT_TRUE(popup->isOnStage());
}

}  // namespace talvek::parts
