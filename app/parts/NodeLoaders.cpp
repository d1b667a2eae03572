/*
 * Fills the library in which the layout reader looks up the class names that stand in layout
 * files. Control goes through two local lists and then through the lists that the features define
 * elsewhere, and all of them end in `addLoader`, so the shared library is the only state. Basic
 * nodes are mostly registered under a string written out here, parts under their own
 * `KEY_CLASS_NAME`. Layouts are data, so the compiler can't tell when one of them names a class
 * that no list has.
 */
#include "app/parts/NodeLoaders.h"

#include "app/parts/ButtonDecide.h"
#include "app/parts/ButtonReturn.h"
#include "app/parts/ButtonSkip.h"
#include "app/parts/ControlButton.h"
#include "app/parts/PartList.h"
#include "app/parts/animation/AnimationRank.h"
#include "app/parts/banner/FlickableBanner.h"
#include "app/parts/button/BannerButton.h"
#include "app/parts/button/ButtonFriend.h"
#include "app/parts/button/ButtonMenu.h"
#include "app/parts/button/ButtonSwitch.h"
#include "app/parts/button/ButtonYellow.h"
#include "app/parts/cell/CellNamed.h"
#include "app/parts/character/PopupBattleCharacterInfo.h"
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
#include "app/parts/friend/CellFriend.h"
#include "app/parts/menu/CellWiki.h"
#include "app/parts/popup/base/PopupBgAnimation.h"
#include "app/parts/reward/ThumbnailLine.h"
#include "app/parts/skill/CellDiscountSkill.h"
#include "app/parts/skill/CellLeaderSkillInfo.h"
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
#include "lib/cc/BuilderNode.h"
#include "lib/cc/LayoutNodes.h"
#include "lib/cc/ShaderSprites.h"
#include "lib/cc/TimestampLabel.h"

namespace talvek::parts {

namespace {

void addBasicNodes() {
    addLoader<LoaderFor<BuilderNode>>("BuilderNode");
    // These names have no class of their own: each gets its own loader, and all three loaders make
    // a plain `BuilderNode`. A layout that says "ProduceHome" therefore gets the same type as one
    // that says "BuilderNode".
    for (const char* name : {"CellTrainingContent", "CellTrainingIcon", "ProduceHome"}) addLoader<LoaderFor<BuilderNode>>(name);
    addLoader<ClippingRectangleNodeLoader>("ClippingRectangleNode");
    // The keys of the three fitting sprites are shorter than their loaders' names. The strings are
    // what layouts must match, so a loader class can be renamed freely but its key can't.
    addLoader<SpriteScaleFitLoaderW>("FitW");
    addLoader<SpriteScaleFitLoaderH>("FitH");
    addLoader<SpriteScaleFitLoader>("Fit");
    addLoader<ParticleSystemRelativeLoader>("ParticleSystemRelative");
    addLoader<SpriteSilhouetteLoader>("SpriteSilhouette");
    addLoader<SpriteUVScrollLoader>("SpriteUVScroll");
    // Labels take `LabelLoader` as the base of their loader in place of the default `NodeLoader`,
    // so that a layout's text settings are read and not just those of a plain node.
    addPart<OutlineLabel, LabelLoader>();
    addPart<TimestampLabel, LabelLoader>();

    // The game's button goes by the same key as the engine's, so the entry under that name is
    // taken out before the new one is added. In the other order the game's loader would be removed
    // and layouts would find no button at all.
    NodeLoaderLibrary::shared()->remove("ControlButton");
    addLoader<ControlButtonLoader>("ControlButton");
}

// A class in this list must have a `KEY_CLASS_NAME`, and that constant, not the spelling here, is
// what layouts have to match. The alphabetical order is for the reader; no entry refers to
// another.
void addCommonParts() {
    addPart<AnimationChildLayer>();
    addPart<AnimationRank>();
    addPart<Badge>();
    addPart<BannerButton>();
    // `TipsLoading::init` fetches a part of this type from its layout and fails without it, so
    // this entry has to be in the library before that layout is read.
    addPart<BigDownloadGauge>();
    addPart<ButtonDecide>();
    addPart<ButtonFriend>();
    addPart<ButtonMenu>();
    addPart<ButtonMissionSwitch>();
    addPart<ButtonReturn>();
    addPart<ButtonSkip>();
    addPart<ButtonSwitch>();
    addPart<ButtonYellow>();
    addPart<CellDiscountSkill>();
    addPart<CellFriend>();
    addPart<CellLeaderSkillInfo>();
    addPart<CellNamed>();
    addPart<CellWiki>();
    addPart<CharacterInfo>();
    addPart<CharacterInfoDisplay>();
    addPart<CommonEnergyHeader>();
    addPart<CommonMoneyChange>();
    addPart<CommonPopupTab>();
    addPart<FlickableBanner>();
    addPart<NewBadge>();
    addPart<PopupBattleCharacterInfo>();
    addPart<PopupBgAnimation>();
    addPart<RareStarSix>();
    addPart<RareStarThree>();
    addPart<SideButton>();
    addPart<SkillBasicInfo>();
    addPart<SkillCell>();
    addPart<SkillCellMini>();
    addPart<SkillDetail>();
    addPart<SkillfullTrainingIcon>();
    addPart<StaminaGuage>();
    addPart<SwitchTwoButtons>();
    addPart<TabFriend>();
    // Some classes here, such as this one and those ending in `Deck` or `Decoration`, have no
    // header of their own name among the includes. They come in with another header, so look for
    // them before dropping an include that seems unneeded.
    addPart<ThumbBattleCharacterCompDeck>();
    addPart<ThumbnailBattleCharacter>();
    addPart<ThumbnailBattleCharacterSmall>();
    addPart<ThumbnailBattleCharacterSmallDeck>();
    addPart<ThumbnailBattleCharacterSmallDecoration>();
    addPart<ThumbnailBoostCounter>();
    addPart<ThumbnailCharacterAwakening>();
    addPart<ThumbnailEventCharacter>();
    addPart<ThumbnailEventCharacterEvaluation>();
    addPart<ThumbnailItem>();
    addPart<ThumbnailLine>();
    addPart<ThumbnailProduceCharacter>();
    addPart<ThumbnailProduceCharacterDecoration>();
    addPart<ThumbnailReward>();
    addPart<ThumbnailRune>();
    addPart<ThumbnailTrick>();
    addPart<ThumbnailUserAvatar>();
    addPart<UserInfoHeader>();
}

}  // namespace

}  // namespace talvek::parts

// The qualified name ties this to the declaration in `talvek`: a changed signature fails to
// compile instead of making a second function.
void talvek::register_node_loader() {
    using namespace parts;
    addBasicNodes();
    addCommonParts();
    // From here on the lists are those declared in `PartList.h`. A new feature needs its
    // declaration there and its call here; without the call everything still compiles, but its
    // list is not run.
    addBattleParts();
    addBattlePreparationParts();
    addChampionshipParts();
    addCharacterParts();
    addComicParts();
    addGachaParts();
    addGrowthParts();
    addGuildParts();
    addHomeParts();
    addMissionParts();
    addProduceParts();
    addPreparationParts();
    addTrainingParts();
    addProduceRewardParts();
    addProfileParts();
    addPvpParts();
    addQuestParts();
    addRuneParts();
    addShopParts();
    addStoryParts();
}
