// The parts that are a few lines each.

#include "app/parts/AlertMessage.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/ButtonSkip.h"
#include "app/parts/Loading.h"
#include "app/parts/PopupManagerNode.h"
#include "app/parts/TipsLoading.h"
#include "app/parts/popup/base/PopupBase.h"
#include "app/parts/popup/base/PopupTemplate.h"
#include "app/parts/popup/base/PopupTextChoices.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/popup/base/PopupYesNo.h"
#include "engine/text/Label.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

// Shared by the sample and the story test below, which relies on there being three answers, with
// indices 0 to 2.
PopupTextChoices* createChoices() {
    auto* const choices = PopupTextChoices::create();
    choices->setWidgetInfo({"도와준다", "지나간다", "이름을 묻는다"});
    choices->setReturnButtonEnable(false);
    return choices;
}

PopupBase* createDialog(PopupBase::Type type) {
    auto* const popup = PopupBase::create(type, PopupBase::ButtonNum::Two);
    // Only the small type is given a text here; the others show their bare frame.
    if (type == PopupBase::Type::Small) popup->setDetail("정말로 그만두시겠습니까?");
    return popup;
}

// The names matter beyond this file: SamplesTest picks "PopupSmall" by its name for a hundred
// rounds, and a name equal to that of a layout replaces it on the contact sheet.
const Sample SAMPLES[] = {
    {"PopupYesNo", [] { return PopupYesNo::createWithText("<yellow:룬>을 분해할까요?"); }},
    {"PopupTextChoices", createChoices},
    {"PopupSmall", [] { return createDialog(PopupBase::Type::Small); }},
    {"PopupMedium", [] { return createDialog(PopupBase::Type::Medium); }},
    {"PopupLarge", [] { return createDialog(PopupBase::Type::Large); }},
    {"PopupEllipse", [] { return createDialog(PopupBase::Type::Ellipse); }},
    {"ApiErrorMessage", [] { return ApiErrorMessage::create("통신 에러", "잠시 후에 다시 시도해 주세요."); }},
    {"TipsLoading", [] { return TipsLoading::create(); }},
    {"ButtonReturn", [] { return ButtonReturn::create(); }},
    {"ButtonSkip", [] { return ButtonSkip::create(); }},
};

using SmallPartsTest = PartsTest;

using Button = PopupFrame::ButtonType;

}  // namespace

TEST_F(SmallPartsTest, PopupsOfAListOpenOneAfterAnother) {
    std::vector<PopupFrame*> popups;
    for (const char* title : {"1", "2", "3"}) {
        popups.push_back(PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::One));
        popups.back()->setTitle(title);
    }
    int done = 0;
    auto* const host = PopupManagerNode::create();
    // The host takes the whole list over, and popups is empty of use from here on. The callback
    // may come only after the last popup has been answered, so done stays 0 through all three
    // rounds.
    host->setup(std::move(popups), [&] { ++done; });
    stage.scene()->addChild(host);
    for (const char* title : {"1", "2", "3"}) {
        settle();
        EXPECT_EQ(done, 0);
        EXPECT_EQ(topPopup()->getTitle(), title);
        answer(Button::Center);
    }
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(topPopup());
}

TEST_F(SmallPartsTest, AStoryTakesOnlyTheAnswerThatItAccepts) {
    auto* const choices = createChoices();
    std::vector<int> chosen;
    choices->choiceCallback = [&](int index) { chosen.push_back(index); };
    choices->acceptedIndex = 2;
    choices->open(stage.scene(), false);
    settle();
    // The back key must not get the player past the choice; the last check finds the popup still
    // on the stage.
    pressBack();
    // Index 0 is refused, the first 2 is accepted and the second 2 comes too late, which leaves a
    // single 2 in chosen. The popup does not close itself after the answer.
    for (const int index : {0, 2, 2}) tap(choices->getCell(index));
    settle();
    EXPECT_EQ(chosen, std::vector<int>{2});
    EXPECT_TRUE(choices->isOnStage());
}

TEST_F(SmallPartsTest, SkippingIsAskedFirst) {
    auto* const button = ButtonSkip::create();
    std::vector<bool> results;
    button->resultCallback = [&](ButtonSkip*, bool isSkipped) { results.push_back(isSkipped); };
    stage.scene()->addChild(button);
    button->setDefaultPosition();
    for (const Button answer : {Button::Left, Button::Right}) {
        tap(button);
        settle();
        // The loop variable hides the method of the same name, hence this->.
        this->answer(answer);
    }
    EXPECT_EQ(results, (std::vector<bool>{false, true}));
    // Without the question the back key skips directly, so the third result is there with no
    // answer given.
    button->isConfirmed = false;
    pressBack();
    EXPECT_EQ(results.size(), 3u);
}

TEST_F(SmallPartsTest, ADialogTakesNothingForAMomentAndThenKnowsATapBesideIt) {
    int below = 0, beside = 0;
    TouchListener* const ground = TouchListener::create();
    // Returning false claims nothing, so this listener only counts the touches that get past the
    // dialog.
    ground->onTouchBegan = [&](Touch*, Event*) { return ++below, false; };
    stage.dispatcher->add(ground, stage.scene());
    auto* const dialog = createDialog(PopupBase::Type::Small);
    dialog->outsideTapCallback = [&] { ++beside; };
    dialog->open(stage.scene());
    // After 0.3 seconds the dialog is still deaf, and the tap beside it is swallowed without a
    // report. After 0.6 seconds the same tap is reported.
    stage.frame(0.3f);
    stage.tap({160, 20});
    EXPECT_EQ(beside, 0);
    stage.frame(0.3f);
    stage.tap({160, 20});
    EXPECT_EQ(beside, 1);
    // This point lies on the dialog itself, so it counts neither as beside nor as below.
    stage.tap({160, 300});
    EXPECT_EQ(beside, 1);
    EXPECT_EQ(below, 0);
    pressBack();
    // Once the dialog has gone, the ground hears the tap that was kept from it before.
    stage.frames(2);
    stage.tap({160, 20});
    EXPECT_EQ(below, 1);
}

TEST_F(SmallPartsTest, OfAGroupOfButtonsOneIsAlwaysChosen) {
    auto* const popup = PopupTemplate::createModalWithCcbi("ccbi/parts/popup/base/PopupYesNo.ccbi");
    std::vector<int> chosen;
    popup->open(stage.scene());
    // Indices follow the order of the list: "no" is 0 and "yes" is 1. Three taps leave only {1,
    // 0}, with one 0 for the two taps on "no", so choosing the same button again reports nothing.
    popup->treatAsRadio({"no", "yes"}, 1, [&](int index) { chosen.push_back(index); });
    settle();
    for (const char* member : {"yes", "no", "no"}) {
        tap(popup->layout()->getVariable(member));
        settle();
    }
    EXPECT_EQ(chosen, (std::vector<int>{1, 0}));
}

TEST_F(SmallPartsTest, TheLoadingSignMovesToTheSceneThatRuns) {
    Loading::show();
    // A second call adds no second sign, as the count of one child shows.
    Loading::show();
    EXPECT_EQ(stage.scene()->getChildrenCount(), 1u);
    // The old scene is kept alive on purpose: the sign still hangs on a living scene when show()
    // is called again and has to be brought over to the new one.
    const RefPtr<Scene> before = stage.scene();
    stage.show(Scene::create());
    Loading::show();
    EXPECT_EQ(stage.scene()->getChildrenCount(), 1u);
    // Calls are not counted: one remove() ends the sign after three calls of show().
    Loading::remove();
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
}

TEST_F(SmallPartsTest, ReadyMadeQuestionsCloseByThemselvesOrByTheirCallbacks) {
    int yes = 0, closed = 0;
    PopupUtil::showYesNoPopup(
        "확인", "저장할까요?", [&](PopupFrame*) { ++yes; }, nullptr, [&] { ++closed; });
    settle();
    // An answer with a callback leaves the closing to that callback, and this one only counts. The
    // left answer was given nullptr, so it closes the popup by itself and the closing callback
    // runs.
    answer(Button::Right);
    EXPECT_EQ(yes, 1);
    EXPECT_EQ(closed, 0) << "the callback did not close it";
    answer(Button::Left);
    EXPECT_EQ(closed, 1);

    // Here the callback closes the popup through the pointer it is handed. The back key runs it
    // just as the button would, which brings yes from 1 to 2.
    PopupUtil::showRetryPopup([&](PopupFrame* self) { ++yes, self->close(); });
    settle();
    pressBack();
    EXPECT_EQ(yes, 2) << "without a way out the back key tries again";
}

TEST_F(SmallPartsTest, AnAlertGoesWhenItWasRead) {
    AlertMessage::show({160, 300}, "체력이 부족합니다");
    stage.frame();
    EXPECT_EQ(stage.scene()->getChildrenCount(), 1u);
    settle();
    // The alert needs no touch to go; time alone takes it off the scene.
    stage.frames(5);
    EXPECT_EQ(stage.scene()->getChildrenCount(), 0u);
}

TEST_F(SmallPartsTest, AnAlertLiesOverAnOpenPopup) {
    PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::One)->open();
    AlertMessage::show({160, 300}, "이미 클리어했습니다");
    stage.frame();
    bool isAlertOnTop = false;
    // Each child overwrites the result, so what remains is the answer for the last one, which is
    // drawn over the others.
    for (const auto& child : stage.scene()->getChildren()) isAlertOnTop = dynamic_cast<AlertMessage*>(&*child) != nullptr;
    EXPECT_TRUE(isAlertOnTop);
}

TEST_F(SmallPartsTest, AListOfPopupsEndsOnceEvenIfTheSceneIsCoveredMeanwhile) {
    int done = 0;
    auto* const host = PopupManagerNode::create();
    host->setup({PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::One)}, [&] { ++done; });
    stage.scene()->addChild(host);
    settle();
    // No time passes between this and the first push, so the other scene covers the popup while it
    // is still closing.
    topPopup()->close();
    for (int visit = 0; visit < 3; ++visit) {
        stage.engine->push(Scene::create());
        // A frame of zero seconds lets the change of scene happen without moving the closing
        // forward. The host leaves and enters the stage three times in this loop, and none of
        // these returns may report the end again.
        stage.frame(0);
        stage.engine->pop();
        settle();
    }
    EXPECT_EQ(done, 1);
}

}  // namespace talvek::parts
