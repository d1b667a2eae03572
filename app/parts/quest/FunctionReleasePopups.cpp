/*
 * Builds the popups that follow a cleared quest area, as one ordered list.
 * createFunctionReleasePopups puts the opened area first, then the new arena rivals, then what
 * addFeatures finds by matching the cleared area's id against the master configuration. The
 * announcements go through createFunctionReleasePopup, which stacks picture and texts, while
 * explain wraps a single picture in a larger popup. A builder that can't make its popup returns
 * null, and nulls are dropped before the list goes out. createFunctionReleasePopupGroup hands that
 * list to the node that shows it.
 */
#include "app/parts/quest/FunctionReleasePopups.h"

#include <algorithm>

#include "app/gui/GuiUtil.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/mission/PopupMissionList.h"
#include "app/parts/thumbnail/ThumbnailBattleCharacter.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/LabelUtil.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;
using master::QuestArea;
using Button = PopupFrame::ButtonType;
using Popups = std::vector<PopupFrame*>;

constexpr auto FONT = "fonts/TBPGothic-U.ttf";
constexpr auto RUNE_PICTURE = "2d/common/14_item/common_item_241101.png";
// The width goes to the vertical layer that holds picture and texts, the spacing is the gap
// between its entries.
constexpr float STACK_WIDTH = 273, STACK_SPACING = 5;
constexpr int TEXT_SIZE = 15, SUB_TEXT_SIZE = 7;
// In pixels.
constexpr float LINE_HEIGHT = 40, SUB_LINE_HEIGHT = 8;
constexpr float MAP_SCALE = 0.5f, RIVAL_SCALE = 0.7f;
constexpr float EXPLANATION_Y = 5, RUNE_LIFT = 10;

// A small popup that opens with a fanfare.
class PopupFunctionRelease : public PopupFrame {
public:
    // Set in the constructor, so the sound is in place before the popup can be opened.
    PopupFunctionRelease() { _openSound = "se_1017"; }
};

Label* createLabel(const std::string& text, int size, float lineHeight) {
    Label* const label = Label::create(text, FONT, size);
    label->setLineHeight(lineHeight);
    label->setTextColor(Color4B::BLACK);
    label->setAlignment(HorizontalAlign::Center, VerticalAlign::Center);
    LabelUtil::setColoringStringDirect(label, text, Color3B::WHITE);
    return label;
}

// Null if the sprite can't be made. createFunctionReleasePopup then simply leaves the picture out,
// so a missing image costs the picture and not the announcement.
SceneNode* createPicture(const std::string& path, float scale = 1) {
    Sprite* const picture = Sprite::create(path);
    if (picture) picture->setScale(scale);
    return picture;
}

std::string releaseTitle(const char* name) { return format("%s 해방", name); }

// --- One popup each.

PopupFrame* announceArea(const QuestArea& area) {
    constexpr auto TITLE = "에어리어 해방";
    const char* const name = area.areaName.c_str();
    // Only normal areas have a number and a map picture to show. The others are announced by name
    // alone.
    if (area.areaType != QuestArea::Type::NORMAL)
        return createFunctionReleasePopup(TITLE, nullptr, sentence("%s이(가)\n해방되었습니다.", name));
    const std::string text = sentence("에어리어 %d %s이(가)\n해방되었습니다.", gui::util::getAreaId(area.questAreaId), name);
    return createFunctionReleasePopup(TITLE, createPicture(area.imagePath, MAP_SCALE), text);
}

// Null for a group that the tables don't have whole.
PopupFrame* announceRival(const master::PvpEnemyGroupCondition& condition) {
    const auto* const group = rules().findPvpEnemyGroup(condition.pvpEnemyGroupId);
    const auto* const enemyLeader = rules().findPvpEnemyLeader(condition.pvpEnemyGroupId, condition.pvpEnemyStrength);
    // Each lookup depends on the one before: the condition names group and strength, these give
    // the leader, and the leader gives the character. A gap anywhere drops this one rival, and the
    // other popups still come.
    if (!ASSERTED(group) || !ASSERTED(enemyLeader && enemyLeader->characterId > 0)) return nullptr;
    const auto* const character = rules().findCharacterById(enemyLeader->characterId);
    if (!ASSERTED(character)) return nullptr;

    auto* const thumbnail = ThumbnailBattleCharacter::create();
    thumbnail->setCharacter(character);
    thumbnail->setScale(RIVAL_SCALE);
    const std::string text = sentence("투기장의 실력 테스트 배틀에\n[%s]이(가) 추가되었습니다.", group->groupName.c_str());
    return createFunctionReleasePopup("실력 테스트 해방", thumbnail, text);
}

PopupFrame* announceEntrance(const char* name, const char* picture) {
    return createFunctionReleasePopup(releaseTitle(name), createPicture(picture, MAP_SCALE),
                                      sentence("%s이 해방되었습니다.", name));
}

PopupFrame* announceArena() {
    return createFunctionReleasePopup("투기장 해방", createPicture("2d/common/icon/footer_pvp_icon.png"),
                                      "투기장에서 싸울 수 있게 되었습니다.");
}

PopupFrame* announceGuild() {
    return createFunctionReleasePopup("길드 해방", createPicture("2d/home/footer/home_footer_icon_guild.png"),
                                      "길드가 해방되었습니다.");
}

PopupFrame* announceRunes() {
    const char* const rune = localized(Localized::RUNE);
    PopupFrame* const popup = createFunctionReleasePopup(
        format("%s 기능해방", rune), createPicture(RUNE_PICTURE),
        sentence("%s에 %s을\n장비할 수 있게 되었습니다.", localized(Localized::BATTLE_CHARACTER), rune),
        sentence("%s은 퀘스트의 전 에어리어에서 입수가능하게 됩니다.", rune));
    // The content is the stack that createFunctionReleasePopup has already centred, so the lift is
    // added to its position instead of replacing it: a stack at y -80 ends up at -70.
    SceneNode* const stack = popup ? popup->getContent<SceneNode>() : nullptr;
    if (stack) stack->setPositionY(stack->getPositionY() + RUNE_LIFT);
    return popup;
}

PopupFrame* announceBoostQuest() {
    const char* const name = localized(Localized::ENHANCE_QUEST);
    return createFunctionReleasePopup(releaseTitle(name), createPicture("2d/quest/boostQuest/bootstQuest_areaIconChara.png"),
                                      sentence("%s가 해방되었습니다.", name));
}

PopupFrame* announceRuneMissions() {
    const char* const name = localized(Localized::RUNE_STORY_MISSION);
    PopupFrame* const popup =
        createFunctionReleasePopup(releaseTitle(name), createPicture(RUNE_PICTURE), sentence("%s이\n해방되었습니다.", name));
    if (!popup) return nullptr;
    // Replaces the confirm button that createFunctionReleasePopup has set. The popup has only this
    // one button, so closing it also leads to the missions.
    popup->setButton(Button::Center, "미션 페이지로", TEXT_SIZE);
    popup->setButtonCallback(Button::Center, PopupFrame::closing([] { PopupMissionList::showRuneMissions(); }));
    return popup;
}

// A full-size tutorial picture in place of the stack. It is a plain PopupFrame, so it doesn't get
// the opening sound that PopupFunctionRelease sets.
PopupFrame* explain(const std::string& title, const char* path) {
    SceneNode* const picture = createPicture(path);
    PopupFrame* const popup = PopupFrame::create(PopupFrame::PopupType::Large, PopupFrame::ButtonNum::One, picture);
    if (!popup) return nullptr;
    popup->setTitle(title);
    popup->setButton(Button::Center, PopupFrame::ButtonSprite::Confirm);
    if (picture) picture->setPositionY(EXPLANATION_Y);
    return popup;
}

// --- Which of them.

// A feature whose entry is missing belongs to no area.
void addFeatures(Popups& popups, int clearedAreaId) {
    using Config = master::Config::Type;
    // An entry holds the id of the area whose clearing opens the feature: with 105 in the table,
    // the feature is announced when area 105 is cleared and at no other time.
    const auto opens = [&](Config entry) { return master::configInt(entry) == clearedAreaId; };
    // The guild's area is kept in a table of its own, as a value that has to be converted to a
    // number. Without a row there is no guild popup.
    const auto* const guildEntry = rules().findGuildConfig(master::GuildConfig::ConfigType::GUILD_AREA);
    const bool opensGuild = guildEntry && VariantValue(guildEntry->configValue).asInt() == clearedAreaId;
    // These two answers are kept because each decides about several popups that don't stand next
    // to each other in the list.
    const bool opensRunes = opens(Config::RUNE_AREA);
    const bool opensTower = opens(Config::CHALLENGE_QUEST_AREA);
    const char* const extra = localized(Localized::UNDERWORLD);
    const char* const tower = localized(Localized::ECHO_TEMPLE);

    // The order of these lines is the order of the list. Entrances come first, and the explanation
    // of the tower follows the arena and the guild when one area opens them all.
    if (opensRunes) popups.push_back(announceEntrance(extra, "2d/quest/mapanimation/area09_island.png"));
    if (opensTower) popups.push_back(announceEntrance(tower, "2d/quest/mapanimation/area10_castle.png"));
    if (opens(Config::PVP_AREA)) popups.push_back(announceArena());
    if (opensGuild) popups.push_back(announceGuild());
    if (opensTower) popups.push_back(explain(format("%s 이란", tower), "2d/tutorial/popup_questChallenge.png"));
    if (opensRunes) popups.push_back(announceRunes());
    if (opens(Config::BOOST_QUEST_AREA)) popups.push_back(announceBoostQuest());
    // Everything below belongs to the rune area only.
    if (!opensRunes) return;
    popups.push_back(explain(sentence("%s과 %s", extra, localized(Localized::RUNE)), "2d/tutorial/popup_hardplay.png"));
    // One group that isn't finished is enough for the announcement. With no groups at all, any_of
    // is false and nothing is added.
    const auto groups = rules().findStoryMissionGroups(master::StoryMissionGroup::GroupType::RUNE);
    // Who has followed the missions' own buttons may have cleared them already.
    if (std::any_of(groups.begin(), groups.end(),
                    [](const auto* group) { return !player().getStoryMission(group->storyMissionGroupId)->isAllCleared(); }))
        popups.push_back(announceRuneMissions());
}

}  // namespace

// The shared builder for all announcements. Small print and picture are left out when empty or
// null, the main text is always there.
PopupFrame* createFunctionReleasePopup(const std::string& title, SceneNode* picture, const std::string& text,
                                       const std::string& subText) {
    // The vertical layer is filled from the bottom up, so the small print goes in first and the
    // picture last.
    std::vector<SceneNode*> lowestFirst;
    if (!subText.empty()) lowestFirst.push_back(createLabel(subText, SUB_TEXT_SIZE, SUB_LINE_HEIGHT));
    lowestFirst.push_back(createLabel(text, TEXT_SIZE, LINE_HEIGHT));
    if (picture) lowestFirst.push_back(picture);
    SceneNode* const stack = NodeUtil::createVerticalLayer(lowestFirst, STACK_WIDTH, STACK_SPACING, NodeUtil::ALIGN_CENTER);
    // Moves the stack back by half its size so that its middle lies on the origin: one of 273 by
    // 100 goes to (-136.5, -50).
    stack->setPosition(Vec2(stack->getContentSize()) / -2);

    PopupFrame* const popup = make<PopupFunctionRelease>(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::One, stack);
    if (!popup) return nullptr;
    popup->setTitle(title);
    popup->setButton(Button::Center, PopupFrame::ButtonSprite::Confirm);
    return popup;
}

// An empty list without a cleared area. The caller gets the popups unopened.
Popups createFunctionReleasePopups(const QuestArea* clearedArea, const QuestArea* releasedArea) {
    if (!ASSERTED(clearedArea)) return {};
    Popups popups;
    if (releasedArea) popups.push_back(announceArea(*releasedArea));
    // The same area in both places means that its date has opened it. Nothing has been cleared
    // then, so rivals and features are not announced. Pointers are compared, not ids, so both must
    // point to the same table entry.
    if (releasedArea == clearedArea) return popups;
    for (const auto* condition : rules().findUniquePvpEnemyGroupConditionWithAreaId(clearedArea->questAreaId))
        popups.push_back(announceRival(*condition));
    addFeatures(popups, clearedArea->questAreaId);
    // Takes out what the builders couldn't make and keeps the order of the rest. Whoever uses the
    // list can rely on it having no nulls.
    popups.erase(std::remove(popups.begin(), popups.end(), nullptr), popups.end());
    return popups;
}

// The callback goes along even with an empty list, so a caller may wait for it without asking
// first whether anything was opened.
PopupManagerNode* createFunctionReleasePopupGroup(const QuestArea* clearedArea, const QuestArea* releasedArea,
                                                  const std::function<void()>& allClosed) {
    PopupManagerNode* const group = PopupManagerNode::create();
    group->setup(createFunctionReleasePopups(clearedArea, releasedArea), allClosed);
    return group;
}

}  // namespace talvek::parts
