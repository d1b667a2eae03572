/*
 * Types out two texts in one box, letter by letter: a comment on the rank and then a piece of
 * advice. setComment, runInAnimation and start show the first; runAdviceText changes the speaker
 * and leads to start again for the second. Both end in finish, which update calls when the typing
 * is over and a caller may call earlier to cut it short.
 */
#include "app/parts/produce/reward/ProduceCompleteScoutTextBox.h"

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Draws.h"
#include "app/parts/produce/PopupCaptureProduce.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/cc/LabelUtil.h"
#include "lib/cc/Members.h"
#include "lib/cc/WebView.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

constexpr float LETTERS_A_SECOND = 20;
constexpr int ADVISER_ID = 200401;

std::string commentOn(master::Rank rank, int ratio, bool isTopRank) {
    if (isTopRank) return format("드디어 %s 랭크가 됐다!\n당신이야말로 최고의 벨모라야!!", gui::util::getRankStringByRank(rank));
    // Stops at SS, so that the highest rank does not run past the end of the enum.
    const char* const next = gui::util::getRankStringByRank(std::min(master::Rank(int(rank) + 1), master::Rank::SS));
    switch (ratio) {
        case 1: return "다음 랭크까지의 여정은 길다고!\n기합 넣고 가자~!";
        case 2: return "눈에 띄게 힘을 키웠구나.\n이 상태로 수행 힘내라!";
        case 3: return "오오, 엄청 느낌 좋아.\n다음에는 더욱 좋은 결과가 나올 거 같다!";
        case 4: return format("%s 랭크 달성도 코앞인데!\n앞으로도 눈여겨볼게!", next);
        case 5: return format("우왓!! 아깝다!!\n%s 랭크 달성까지 얼마 안 남았어!", next);
        default: return "";
    }
}

}  // namespace

bool ProduceCompleteScoutTextBox::init() {
    if (!BuilderPart::init("ccbi/parts/produce/animation/rankAnimation/ProduceCompleteScoutTextbox.ccbi")) return false;
    showMembers(layout(), false, {"_textLabel", "_btnMoreAdvice"});
    setHandler("_btnMoreAdvice", [] { PopupCaptureProduce::create()->open(); });
    return true;
}

void ProduceCompleteScoutTextBox::setComment(master::Rank rank, int ratio, bool isTopRank) {
    _rank = rank;
    _text = commentOn(rank, ratio, isTopRank);
}

void ProduceCompleteScoutTextBox::runInAnimation(Callback done) {
    _isAnimating = true;
    runAnimation("in", [this, done] {
        _isAnimating = false;
        call(done);
    });
}

void ProduceCompleteScoutTextBox::start() {
    _hasReported = false;
    auto* const label = layout()->getVariableAs<Label*>("_textLabel");
    LabelUtil::setColoringStringDirect(label, _text, Color3B::BLACK);
    // Types the string read back from the label, not _text, so that the letters counted are those
    // the label holds after colouring. At 20 a second, 40 letters take two seconds.
    _typing.type(label->getString(), LETTERS_A_SECOND);
    LabelUtil::setVisibleCharLength(label, 0);
    label->setVisible(true);
    startUpdate();
}

void ProduceCompleteScoutTextBox::update(float seconds) {
    _typing.advance(seconds);
    LabelUtil::setVisibleCharLengthWithString(layout()->getVariableAs<Label*>("_textLabel"), _typing.getText());
    if (!_typing.isMoving()) finish();
}

void ProduceCompleteScoutTextBox::finish() {
    _typing.finish();
    LabelUtil::setVisibleCharLengthWithString(layout()->getVariableAs<Label*>("_textLabel"), _typing.getText());
    stopUpdate();
    // finish may come several times for one text, from update and from taps; the flag lets only
    // the first one after start() report.
    if (!std::exchange(_hasReported, true)) call(_textFinishedCallback);
}

void ProduceCompleteScoutTextBox::runAdviceText(Callback done) {
    // Later reports go to done. _hasReported is still true once the comment has been reported, so
    // a finish during the change of speaker stays silent until start() clears it.
    _textFinishedCallback = std::move(done);
    const auto advices = rules().findProduceRankAdvicesByRank(_rank);
    if (advices.empty()) {
        // With nothing to type, done is called at once, before this returns.
        _hasReported = false;
        return finish();
    }
    // Stays set through both animations until the one in showAdviser ends, so isBusy() holds for
    // the whole change.
    _isAnimating = true;
    showMembers(layout(), false, {"_textLabel"});
    runAnimation("scout_out", [this, advice = advices[parameter::drawIndex(advices.size())]->advice] { showAdviser(advice); });
}

void ProduceCompleteScoutTextBox::showAdviser(const std::string& advice) {
    layout()->setSpriteTexture("_characterImage", "2d/animation/produce/produce_complete_Advisor_doriro.png");
    const auto* const adviser = rules().findCharacterById(ADVISER_ID);
    layout()->setLabelText("_nameLabel", adviser ? adviser->name : "");
    _text = advice;
    runAnimation("doriro_in", [this] {
        _isAnimating = false;
        showMembers(layout(), true, {"_btnMoreAdvice"});
        start();
    });
}

}  // namespace talvek::parts
