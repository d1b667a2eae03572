// Samples of the popups that no tour comes by: they need luck or a long way, or no screen opens them.

#include "app/parameter/Stores.h"
#include "app/parameter/produce/AcquaintanceCharacter.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/FollowUser.h"
#include "app/parts/battle/BossSkillListContainer.h"
#include "app/parts/battleResult/BattleResultPopups.h"
#include "app/parts/event/ThemeEventRewardList.h"
#include "app/parts/popup/base/PopupTemplate.h"
#include "app/parts/popup/base/PopupYesNo.h"
#include "app/parts/produce/hub/ProduceItemList.h"
#include "app/parts/produce/menu/PopupComfirmUserFollow.h"
#include "app/parts/produce/training/ProduceSpecialTrainingPopup.h"
#include "app/parts/profile/LeaderProduceCharacterSelectContainer.h"
#include "app/parts/shop/PopupPaymentAlert.h"
#include "app/parts/shop/PopupPurchaseConfirm.h"
#include "engine/draw/Sprite.h"
#include "tests/app/SampleRules.h"
#include "tests/app/parts/PartsTest.h"
#include "tests/app/parts/Samples.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
namespace user = parameter::user;

constexpr int FIGHTER = 102501, FRAGMENT = 1172501, FESTIVAL = 10, THREE_GIFTS = 50001;

// What a popup only points to lives as long as the popup.
template <class Record, class... Arguments>
Record& keptBy(SceneNode* popup, Arguments&&... arguments) {
    // The record hangs on a child node of the popup, so it is destroyed with the popup's children
    // and needs no cleaning up by the caller. It sits on the heap, so the returned reference stays
    // valid for as long as the keeper lives.
    struct Keeper : SceneNode {
        std::unique_ptr<Record> record;
    };
    auto* const keeper = make<Keeper>();
    keeper->record = std::make_unique<Record>(std::forward<Arguments>(arguments)...);
    popup->addChild(keeper);
    return *keeper->record;
}

// Finds the player's own record or adds it on first use, so asking twice makes no duplicate. The
// player's data owns the result. SamplesTest destroys that data before each sample, so the pointer
// may not be kept from one sample to the next.
user::ProduceCharacter* owned(int characterId) {
    sampleRules();
    if (!player().findProduceCharacter(characterId)) player().addProduceCharacter(user::ProduceCharacter::create(characterId));
    return player().findProduceCharacter(characterId);
}

SceneNode* wonCharacter() {
    const master::Character* const character = sampleRules().findCharacterById(FIGHTER);
    auto* const popup = BattleResultGetCharacter::create();
    popup->setCharacter(character);
    return popup;
}

SceneNode* wonFragment() {
    const master::Item* const fragment = sampleRules().findItemById(FRAGMENT);
    auto* const popup = BattleResultGetCharacterBit::create();
    popup->setItem(fragment);
    return popup;
}

SceneNode* bossSkills() {
    const user::BattleCharacter boss(sampleRules().findCharacterById(FIGHTER), 40);
    auto* const skills = BossSkillListContainer::create();
    skills->setBattleCharacter(&boss);
    // The skill list is only content. Inside a PopupFrame it is opened by Sample::show() as a
    // popup instead of being placed on the scene as a plain node.
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Medium, PopupFrame::ButtonNum::One, skills);
    popup->setTitle("보스 보유 스킬");
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    return popup;
}

SceneNode* produceLeaders() {
    // The container is created without a list of characters, so the player has to own them before
    // that.
    for (const int id : {100101, 100201, 100301, 102501, 102801}) owned(id);
    auto* const content = LeaderProduceCharacterSelectContainer::create();
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::LargeWide, PopupFrame::ButtonNum::None, content);
    popup->setTitle("리더 설정");
    return popup;
}

SceneNode* followQuestion() {
    const auto other = std::make_shared<user::FollowUser>();
    other->name = "하늘";
    other->level = 12;
    other->followCount = other->followerCount = other->totalProduceCompleteCount = 8;
    other->leaderBattleCharacter = std::make_shared<user::BattleCharacter>(sampleRules().findCharacterById(FIGHTER), 40);
    other->leaderProduceCharacter = user::ProduceCharacter::create(FIGHTER);
    auto* const popup = make<PopupComfirmUserFollow>();
    popup->initUserData(other);
    return popup;
}

SceneNode* setOfGoods() {
    sampleRules();
    // The goods are put together by hand; only the gifts, through the group's id, and the picture
    // come from the sample rules.
    master::Goods goods;
    goods.name = "여행자 세트";
    goods.detail = "길을 떠나는 데 필요한 것을 모았습니다.";
    goods.priceType = master::PriceType::GEM;
    goods.price = 300;
    goods.rewardGroupId = THREE_GIFTS;
    goods.imagePath = goods.imagePath2 = sampleRules().findItemById(1060003)->getImagePath();
    return PopupPurchaseConfirmSet::create(goods, nullptr);
}

SceneNode* items() {
    sampleRules();
    auto* const popup = ProduceItemList::create();
    auto& held = keptBy<std::vector<user::Item>>(popup);
    // The list is filled before the popup sees it. Adding to it after setItemList() could move the
    // items in memory while the popup still points to them.
    for (const int id : {1060001, 1060002, 1060003, 1070001, 1080001}) held.push_back({sampleRules().findItemById(id), 3});
    popup->setItemList(held);
    // The check mark goes to the second item, 1060002, by the pointer to its master record.
    popup->setCheckIcon(held[1].master);
    return popup;
}

SceneNode* masters() {
    const user::ProduceCharacter* const teacher = owned(201001);
    auto* const popup = ProduceSpecialTrainingPopup::create();
    // Each keptBy() call adds a keeper of its own, so both records stay in place until the popup
    // goes. The characters they are built from belong to the player's data instead.
    popup->setCharacterList({&keptBy<user::Master>(popup, teacher, 90), &keptBy<user::Master>(popup, owned(201101), 40)});
    return popup;
}

SceneNode* festivalRewards() {
    const auto rewards = sampleRules().getThemeEventRewardPtrList(FESTIVAL);
    auto* const popup = make<ThemeEventRewardList>();
    popup->setTotalPoint(280);
    // The second argument names the first reward by its displayId. front() needs the sample rules
    // to hold at least one reward for this event.
    popup->setRewardList(rewards, {rewards.front()->displayId}, {}, false);
    return popup;
}

SceneNode* lonePicture() {
    auto* const popup = PopupTransparent::create();
    popup->setContainer(Sprite::create(sampleRules().findCharacterById(FIGHTER)->standingImagePath));
    return popup;
}

// Each entry enters its own address in Sample::all() as it is constructed, so the array has to
// live as long as the program and its entries may not be moved. That happens before main(), but
// the functions named here run only when a sample is shown or made, when rules and player data can
// be built.
const Sample SAMPLES[] = {
    {"BattleResultGetCharacter", wonCharacter},
    {"BattleResultGetCharacterBit", wonFragment},
    {"BossSkillListContainer", bossSkills},
    {"LeaderProduceCharacterSelectContainer", produceLeaders},
    {"PopupComfirmUserFollow", followQuestion},
    {"PopupPaymentAlert", PopupPaymentAlert::create},
    {"PopupPurchaseConfirmSet", setOfGoods},
    {"PopupTransparent", lonePicture},
    {"ProduceItemList", items},
    {"ProduceSpecialTrainingPopup", masters},
    {"ThemeEventRewardList", festivalRewards},
};

using RarePopupsTest = PartsTest;

}  // namespace

TEST_F(RarePopupsTest, WonArenaPointsAreNotShownAsTheEnergyOfQuests) {
    sampleRules();
    // The two energies differ so that a mix-up shows. The state already includes what was won: 3
    // points up to 9 read as "6→9", while the first energy would give "37→40".
    player().state.firstEnergy = 40;
    player().state.secondEnergy = 9;
    auto* const popup = BattleResultGetItem::create();
    popup->setMoney(master::GiftType::SECOND_ENERGY, 3);
    popup->open();
    EXPECT_TRUE(reads(sampleRules().findItemById(master::Item::SECOND_ENERGY_ID)->name + " x3"));
    EXPECT_TRUE(reads("6→9"));
}

TEST_F(RarePopupsTest, ABasicPopupAnswersByItsSingleButtonAndCloses) {
    int answers = 0;
    auto* const popup = PopupBasic::create();
    popup->setText("저장했습니다.");
    popup->okCallback = [&answers] { ++answers; };
    popup->open(stage.scene(), PopupBase::ButtonNum::One);
    // The popup has to finish opening before the press, and the second settle() gives it time to
    // close before the search for it.
    settle();
    EXPECT_TRUE(reads("저장했습니다."));
    press("ok");
    settle();
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(find<PopupYesNo>());
}

}  // namespace talvek::parts
