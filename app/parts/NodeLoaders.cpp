#include "app/parts/NodeLoaders.h"

#include "app/parts/ButtonDecide.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/ButtonSkip.h"
#include "app/parts/ControlButton.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/banner/FlickableBanner.h"
#include "app/parts/button/BannerButton.h"
#include "app/parts/button/ButtonFriend.h"
#include "app/parts/button/ButtonMenu.h"
#include "app/parts/button/ButtonSwitch.h"
#include "app/parts/button/ButtonYellow.h"
#include "app/parts/cell/CellFriend.h"
#include "app/parts/cell/CellLeaderSkillInfo.h"
#include "app/parts/cell/CellNamed.h"
#include "app/parts/cell/CellWiki.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/character/ProduceCharacterBonusLabelSet.h"
#include "app/parts/character/ProduceCharacterPageView.h"
#include "app/parts/common/AnimationChildLayer.h"
#include "app/parts/common/Badge.h"
#include "app/parts/common/CharacterInfo.h"
#include "app/parts/common/CharacterInfoDisplay.h"
#include "app/parts/common/CommonEnergyHeader.h"
#include "app/parts/common/CommonMoneyChange.h"
#include "app/parts/common/CommonPopupTab.h"
#include "app/parts/common/NewBadge.h"
#include "app/parts/common/RareStarSix.h"
#include "app/parts/common/RareStarThree.h"
#include "app/parts/common/SideButton.h"
#include "app/parts/common/StaminaGuage.h"
#include "app/parts/common/SwitchTwoButtons.h"
#include "app/parts/common/TabFriend.h"
#include "app/parts/common/UserInfoHeader.h"
#include "app/parts/download/DownloadGauge.h"
#include "app/parts/guild/GuildEmblem.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/novel/CharacterEmotion.h"
#include "app/parts/novel/NovelTextBox.h"
#include "app/parts/popup/PopupBattleCharacterInfo.h"
#include "app/parts/popup/base/PopupBgAnimation.h"
#include "app/parts/produce/ProduceDeckOtherButton.h"
#include "app/parts/reward/ThumbnailLine.h"
#include "app/parts/rune/RuneDetail.h"
#include "app/parts/skill/CellDiscountSkill.h"
#include "app/parts/skill/SkillBasicInfo.h"
#include "app/parts/skill/SkillCell.h"
#include "app/parts/skill/SkillCellMini.h"
#include "app/parts/skill/SkillDetail.h"
#include "app/parts/skill/SkillfullTrainingIcon.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacterSmall.h"
#include "app/parts/thumbnail/ThumbnailBoostCounter.h"
#include "app/parts/thumbnail/ThumbnailCharacterAwakening.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "app/parts/thumbnail/ThumbnailEventCharacterEvaluation.h"
#include "app/parts/thumbnail/ThumbnailItem.h"
#include "app/parts/thumbnail/ThumbnailProduceCharacter.h"
#include "app/parts/thumbnail/ThumbnailReward.h"
#include "app/parts/thumbnail/ThumbnailRune.h"
#include "app/parts/thumbnail/ThumbnailTrick.h"
#include "app/parts/thumbnail/ThumbnailUserAvatar.h"
#include "engine/layout/NodeLoaderLibrary.h"
#include "lib/cc/BuilderNode.h"
#include "lib/cc/LayoutNodes.h"
#include "lib/cc/ShaderSprites.h"
#include "lib/cc/TimestampLabel.h"

namespace talvek {

namespace {

using BuilderNodeLoader = LoaderFor<BuilderNode>;

template <class Loader>
void add(const char* className) {
    if (auto* const loader = new (std::nothrow) Loader) {
        NodeLoaderLibrary::shared()->add(className, loader);
        loader->release();
    }
}

// A part is registered under its own name, so that a layout refers to it by its class.
template <class Part, class Base = NodeLoader>
void addPart() {
    add<LoaderFor<Part, Base>>(Part::KEY_CLASS_NAME);
}

// Parts that layouts name already and that are still to be written. Until then they are plain builder nodes. Whoever
// writes one takes its name out and adds the class below.
constexpr const char* PLANNED_PARTS[] = {
    "BattleCharacterSelect",
    "BattleAffinityIcon",
    "BattleCharacterStatus",
    "BattleCharacterListHeader",
    "PvpUserCell",
    "CellCharacterComic",
    "CellComicCover",
    "GachaCharacterInfo",
    "HomePvpBtn",
    "HomeQuestBtn",
    "HomeFooterBase",
    "HomeBanner",
    "HomeMission",
    "HomeProduceBeginnerReward",
    "HomeProduceBtn",
    "HomeProduceMaxRank",
    "CellLoginBonus",
    "StoryMissionNormalInfo",
    "StoryMissionRuneInfo",
    "BasicMissionTabButton",
    "BattleDifficultyThumbnail",
    "BattleDifficultyThumbnailCell",
    "NovelFooter",
    "NovelRewardTextBox",
    "FinalRankAnimation",
    "ProduceRewardPtCell",
    "ProduceRewardCondition",
    "ProduceHomeCharacterDetail",
    "InjuryPercentage",
    "EventTitleBanner",
    "ChangePlaceName",
    "ProduceItemCell",
    "ProduceHeaderTurnIcon",
    "ProduceStatusUpGraphButton",
    "ProduceTrainingEffect",
    "GaugeAcquaintanceEvaluation",
    "ProduceCharacterEvaluation",
    "ProduceMenuContainerButton",
    "CellAwakeningItem",
    "CellQuestExtraAreaInformation",
    "CellQuestStage",
    "CellRuneInformation",
    "ThumbnailQuestArea",
    "CharaRankingGradeCellUnit",
    "CharaRankingUsageGauge",
    "SkillRankingGradeNum",
    "SkillRankingGradeCellUnit",
    "SkillRankingUsageGauge",
    "AnimationBlinkRune",
    "AnimationEnhanceRune",
    "RuneEditCell",
    "RuneSelector",
    "ThumbnailRelease",
    "TabShopContent",
    "CellShopGoods",
    "CellShopSpecialGoods",
    "ButtonBattleLeader",
    "ButtonProduceLeader",
    "ProduceExpContent",
    "ProduceExpInfo",
    "ProduceTrainingMainInfo",
    "ProduceTrainingMenuBtn",
    "ProduceTrainingMenuContainer",
    "CharaAttensionBase",
    "ProduceHomeSubMenu",
    "ProducePreparationRecommendLevel",
    "ChampionshipPreparationDeck",
    "GuildUserBase",
};

}  // namespace

void register_node_loader() {
    add<BuilderNodeLoader>("BuilderNode");
    for (const char* name : {"CellTrainingContent", "CellTrainingIcon", "ProduceHome"}) add<BuilderNodeLoader>(name);
    add<ClippingRectangleNodeLoader>("ClippingRectangleNode");
    add<SpriteScaleFitLoaderW>("FitW");
    add<SpriteScaleFitLoaderH>("FitH");
    add<SpriteScaleFitLoader>("Fit");
    add<ParticleSystemRelativeLoader>("ParticleSystemRelative");
    add<SpriteSilhouetteLoader>("SpriteSilhouette");
    add<SpriteUVScrollLoader>("SpriteUVScroll");
    addPart<OutlineLabel, LabelLoader>();
    addPart<TimestampLabel, LabelLoader>();

    NodeLoaderLibrary::shared()->remove("ControlButton");
    add<parts::ControlButtonLoader>("ControlButton");
    addPart<parts::AnimationChildLayer>();
    addPart<parts::AnimationRank>();
    addPart<parts::Badge>();
    addPart<parts::BannerButton>();
    addPart<parts::BattleCharacterParameterGraph>();
    addPart<parts::BigDownloadGauge>();
    addPart<parts::ButtonDecide>();
    addPart<parts::ButtonFriend>();
    addPart<parts::ButtonMenu>();
    addPart<parts::ButtonMissionSwitch>();
    addPart<parts::ButtonReturn>();
    addPart<parts::ButtonSkip>();
    addPart<parts::ButtonSwitch>();
    addPart<parts::ButtonYellow>();
    addPart<parts::CellDiscountSkill>();
    addPart<parts::CellFriend>();
    addPart<parts::CellLeaderSkillInfo>();
    addPart<parts::CellNamed>();
    addPart<parts::CellWiki>();
    addPart<parts::CharacterAnimation>();
    addPart<parts::CharacterEmotion>();
    addPart<parts::CharacterInfo>();
    addPart<parts::CharacterInfoDisplay>();
    addPart<parts::CommonEnergyHeader>();
    addPart<parts::CommonMoneyChange>();
    addPart<parts::CommonPopupTab>();
    addPart<parts::FlickableBanner>();
    addPart<parts::GuildEmblem>();
    addPart<parts::NewBadge>();
    addPart<parts::NovelTextBox>();
    addPart<parts::PopupBattleCharacterInfo>();
    addPart<parts::PopupBgAnimation>();
    addPart<parts::ProduceCharacterBonusLabelSet>();
    addPart<parts::ProduceCharacterPageView>();
    addPart<parts::ProduceDeckOtherButton>();
    addPart<parts::RareStarSix>();
    addPart<parts::RareStarThree>();
    addPart<parts::RuneDetail>();
    addPart<parts::SideButton>();
    addPart<parts::SkillBasicInfo>();
    addPart<parts::SkillCell>();
    addPart<parts::SkillCellMini>();
    addPart<parts::SkillDetail>();
    addPart<parts::SkillfullTrainingIcon>();
    addPart<parts::StaminaGuage>();
    addPart<parts::SwitchTwoButtons>();
    addPart<parts::TabFriend>();
    addPart<parts::ThumbBattleCharacterCompDeck>();
    addPart<parts::ThumbnailBattleCharacter>();
    addPart<parts::ThumbnailBattleCharacterSmall>();
    addPart<parts::ThumbnailBattleCharacterSmallDeck>();
    addPart<parts::ThumbnailBattleCharacterSmallDecoration>();
    addPart<parts::ThumbnailBoostCounter>();
    addPart<parts::ThumbnailCharacterAwakening>();
    addPart<parts::ThumbnailEventCharacter>();
    addPart<parts::ThumbnailEventCharacterEvaluation>();
    addPart<parts::ThumbnailItem>();
    addPart<parts::ThumbnailLine>();
    addPart<parts::ThumbnailProduceCharacter>();
    addPart<parts::ThumbnailProduceCharacterDecoration>();
    addPart<parts::ThumbnailReward>();
    addPart<parts::ThumbnailRune>();
    addPart<parts::ThumbnailTrick>();
    addPart<parts::ThumbnailUserAvatar>();
    addPart<parts::UserInfoHeader>();

    for (const char* name : PLANNED_PARTS) add<BuilderNodeLoader>(name);
}

}  // namespace talvek
