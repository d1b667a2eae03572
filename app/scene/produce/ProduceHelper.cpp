#include "app/scene/produce/ProduceHelper.h"

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ProduceBooking.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/battleResult/BattleResultFixedReward.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/parts/produce/ProduceInterruptionData.h"
#include "app/parts/produce/reward/ProduceCompleteRewardAnimation.h"
#include "app/parts/reward/TellReward.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/produce/HeaderManager.h"
#include "engine/event/EventDispatcher.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "lib/Events.h"
#include "lib/Korean.h"
#include "lib/Localized.h"

namespace talvek::scene {

namespace booking = parameter::ProduceBooking;
namespace master = parameter::master;
using parts::PopupFrame;
using parts::PopupUtil;

namespace {

constexpr float SUMMARY_Y = 20, SUMMARY_GAP = 10;
// The summary is made for the home's page, which is higher than the popup.
constexpr float SUMMARY_SCALE = 0.68f;

void showSavedRun() {
    auto* const summary = make<parts::ProduceInterruptionData>();
    summary->setup();
    summary->setVisibleBlurSprite(false);
    summary->setAnchor({0.5f, 0.5f});
    summary->setScale(SUMMARY_SCALE);
    summary->setPosition({0, SUMMARY_Y});
    Label* const text = Label::create("현재 수행 중인 데이터가 있습니다.", "fonts/TBPGothic-U.ttf", PopupFrame::TEXT_SIZE);
    text->setTextColor(PopupFrame::TEXT_COLOR);
    text->setPosition({0, -summary->getContentSize().height * SUMMARY_SCALE / 2 - SUMMARY_GAP});
    auto* const content = make<SceneNode>();
    content->addChild(summary);
    content->addChild(text);
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::One, content);
    popup->setTitle(localized(Localized::CONFIRM));
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Confirm);
    popup->open();
    popup->setLocalZOrder(layer::POPUP_TOP);
}

void askToReleaseFighters() {
    const char* const fighter = localized(Localized::BATTLE_CHARACTER);
    const std::string text = sentence("%s을(를) %d명 보유하고 있어 수행을 시작할 수 없습니다.\n%s을(를) 탈퇴시키겠습니까?",
                                      fighter, master::configInt(master::Config::Type::MAX_BATTLE_CHARACTERS), fighter);
    PopupUtil::showYesNoPopup(localized(Localized::WARNING), text,
                              PopupFrame::closing([] { Manager::getInstance()->pushScene("BattleCharacterList"); }));
}

}  // namespace

void ProduceHelper::pressedGotoProducePreparation(int produceId) {
    booking::Obstacle obstacle = booking::findObstacle(produceId);
    // The summary reads the run in memory. A save that can't be loaded is gone afterwards.
    if (obstacle == booking::Obstacle::SAVED_RUN && !thisRun::whole().loadFromSaveData())
        obstacle = booking::findObstacle(produceId);
    switch (obstacle) {
        case booking::Obstacle::SAVED_RUN: return showSavedRun();
        case booking::Obstacle::NO_ENERGY: PopupUtil::showNotEnoughPopup(master::ShopType::ENERGY); return;
        case booking::Obstacle::ROSTER_FULL: return askToReleaseFighters();
        case booking::Obstacle::NONE: break;
    }
    auto* const argument = createArgument<ProducePreparationArgument>();
    argument->produceId = produceId;
    Manager::getInstance()->changeScene("ProducePreparation", argument, Manager::PRODUCE_PREPARATION);
}

int32_t ProduceHelper::processToGiveUpProduce(VariantValue&& response, parts::BattleResultFixedReward* reward) {
    const booking::FixedReward booked = booking::bookGiveUp(response.asMap());
    reward->setup(booked.firstEnergy, booked.coin, booked.strengthBall, booked.freeGem, booked.trainerPoint, booked.boosters);
    HeaderManager::release();
    return booked.exp;
}

void ProduceHelper::showGivenUp(VariantValue&& response, const std::function<void()>& onEnd) {
    auto* const panel = parts::BattleResultFixedReward::create();
    const int experience = processToGiveUpProduce(std::move(response), panel);
    const int levelBefore = player().state.level;
    player().state.getExp(experience);
    Engine::getInstance()->dispatcher()->dispatchAlways(event::ENERGY_CHANGED);
    panel->_tapCallback = [panel, levelBefore, onEnd] {
        panel->close();
        parts::tellLevelup(levelBefore, player().state.level, onEnd);
    };
    panel->setLocalZOrder(layer::POPUP_TOP);
    panel->open(Engine::getInstance()->runningScene(), 0);
}

bool ProduceHelper::processToCompleteProduce(VariantValue&& response, parts::ProduceCompleteRewardAnimation* animation) {
    auto completion = booking::bookCompletion(response.asMap());
    if (!completion) return false;
    animation->setCompletion(std::move(*completion));
    HeaderManager::release();
    return true;
}

}  // namespace talvek::scene
