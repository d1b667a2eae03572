/*
 * Gathers a guild's texts, emblem and policies in one scrolling form, for founding, changing or
 * only reading, and hands the result to its owner through `_decideCallback`. `init` loads the
 * content hidden and adapts it to the type; `didOpen` measures the pieces, moves the form into a
 * scroll view and shows it. Texts and emblem live in `_shown`, and whoever changes that calls
 * `show` to repaint. The policy choices stay in `_policies` and the search switch in
 * `_isSearchTarget`, so `getGuildConfig` has to join all three.
 */
#include "app/parts/guild/GuildSetting.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parts/cell/TapListener.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/guild/GuildEmblem.h"
#include "app/parts/guild/GuildPolicySetting.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/guild/GuildeEmblemSelect.h"
#include "engine/draw/Sprite.h"
#include "engine/widget/Control.h"
#include "engine/widget/ScrollView.h"
#include "lib/StringUtil.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"

namespace talvek::parts {

using parameter::GuildConfig;

// The pointer to a member lets the same code read, write and compare whichever text a row stands
// for.
struct GuildSetting::Field {
    std::string GuildConfig::*text;
    const char *node, *label, *background;
    int maxLength, lines;
    const char* whenEmpty;
};

namespace {

// Tap listeners and the keyboard's callback keep references to these entries, so the table must
// have static storage. `maxLength` limits what is typed, `lines` what is drawn: the name has 8 and
// 1, the longer texts 60 and 3.
constexpr GuildSetting::Field FIELDS[] = {
    {&GuildConfig::guildName, "_guildNameNode", "_guildNameLabel", "_guildNameBg", 8, 1, "길드명을 입력해주세요."},
    {&GuildConfig::introduction, "_guildIntroductionTextNode", "_guildIntroductionTextLabel", "_guildIntroductionTextBg", 60, 3,
     "길드 소개문을 입력해주세요."},
    {&GuildConfig::memberComment, "_guildNoticeNode", "_guildNoticeLabel", "_guildNoticeBg", 60, 3,
     "길드 멤버 공지를\n입력해주세요."},
};
// By type.
constexpr const char* TITLES[] = {"길드 설립", "길드 설정", "길드 설정 확인"};
constexpr float BOTTOM_MARGIN = 20;

int searchPolicyId() { return guildConfigInt(GuildConfigType::SEARCH_TARGET_POLICY); }

// The switch is kept as a policy, whose first choice is "on" and whose last is "off".
std::optional<int> searchChoiceId(bool on) {
    // Relies on the order of the choices. A single choice serves as both "on" and "off"; without
    // any the result is empty, and the policy is then neither matched nor written.
    const auto choices = rules().getGuildPolicyChoiceList(searchPolicyId());
    if (choices.empty()) return std::nullopt;
    return (on ? choices.front() : choices.back())->internalId;
}

}  // namespace

bool GuildSetting::init(Type type) {
    const ButtonNum buttons = type == Type::View ? ButtonNum::One : ButtonNum::Close;
    if (!PopupFrame::init(PopupType::Wide, buttons, "ccbi/parts/gvg/PartsGuildSetting.ccbi")) return false;
    _type = type;
    setTitle(TITLES[int(type)]);
    // Stays hidden until `didOpen` has arranged it, or the form would show before its final
    // layout.
    content()->setVisible(false);
    setHandler("_changeEmblemButton", [this] { onTappedChangeEmblemButton(); });
    setHandler("_decideButton", [this] { call(_decideCallback, this); });
    setHandler("_onButton", [this] { setGuildSearchTargetFlag(true); });
    setHandler("_offButton", [this] { setGuildSearchTargetFlag(false); });
    // The starting state, set through the method so that flag, picture and buttons agree. A later
    // `setGuildConfig` may change it.
    setGuildSearchTargetFlag(true);

    _policies = make<GuildPolicySetting>();
    _policies->setGuildPolicyList(rules().getActiveGuildPolicyList(false), false);
    content()->getVariable("_policyNode")->addChild(_policies);
    if (const auto* const policy = rules().findGuildPolicy(searchPolicyId()))
        content()->setLabelText("_searchTargetLabel", policy->name);

    // Both need the content, and the one for reading also needs `_policies`, so they come last.
    if (type == Type::Create) setupForFounding();
    if (type == Type::View) setupForReading();
    return true;
}

// Puts the default texts and emblem of the rules into the form. `_reference` stays empty, so
// `changedGuildConfig` returns true for a new guild.
void GuildSetting::setupForFounding() {
    showMembers(content(), false, {"_selectGuildSearchNode", "_guildIdNode"});
    _shown.introduction = rules().getGuildConfigValue(GuildConfigType::DEFAULT_INTRODUCTION).asString();
    _shown.memberComment = rules().getGuildConfigValue(GuildConfigType::DEFAULT_NOTICE).asString();
    _shown.iconType = guildConfigInt(GuildConfigType::DEFAULT_EMBLEM_TYPE);
    _shown.iconId = guildConfigInt(GuildConfigType::DEFAULT_EMBLEM_ID);
    show();
}

void GuildSetting::setupForReading() {
    for (const Field& field : FIELDS) {
        content()->getVariable(field.background)->removeFromParent();
        SceneNode* const node = content()->getVariable(field.node);
        // A plain plate in the size of the text's node replaces the background of an input field.
        // Order -1 puts it beneath children with the usual order 0.
        auto* const plate = NineSliceSprite::create("2d/common/03_base/common_base_info_cream.png");
        plate->setContentSize(node->getContentSize());
        plate->setAnchor({0, 0});
        node->addChild(plate, -1);
    }
    _policies->setEnabled(false);
    showMembers(content(), false, {"_changeEmblemButtonNode", "_selectGuildSearchButtonNode", "decideBtnNode"});
    showMembers(content(), true, {"_guildSearchConfirmNode"});
    // `init` asked for a single button for this type; here it gets the look of a close button.
    setCloseButton(this);
}

void GuildSetting::didOpen() {
    // The reference keeps the form alive between leaving its old parent and joining the container.
    const RefPtr<SceneNode> form = content()->getVariable("_scrollContentFixNode");
    const float policiesHeight = _policies->getContentSize().height;
    // With a form of 500 and policies of 300 the container is 500 + 300 + 20 = 820 high; a visible
    // search row of 60 makes it 880.
    float height = form->getContentSize().height + policiesHeight + BOTTOM_MARGIN;
    if (SceneNode* const search = content()->getVariable("_selectGuildSearchNode"); search->isVisible()) {
        // The policies grow downwards into the place of this row, and y counts upwards, so their
        // height is subtracted. When founding, the row is hidden and must not add to the height.
        search->setPositionY(search->getPosition().y - policiesHeight);
        height += search->getContentSize().height;
    }
    SceneNode* const area = content()->getVariable("_scrollViewNode");
    SceneNode* const container = SceneNode::create();
    container->setContentSize({area->getContentSize().width, height});
    form->removeFromParent(false);
    // The form hangs from the container's top edge, which lies at y = `height`.
    form->setPosition(Vec2(0, height));
    container->addChild(form);
    ScrollView* const view = ScrollView::create(area->getContentSize(), container);
    area->addChild(view);
    // The lowest offset brings the top of the container into view, so that the form opens at its
    // beginning.
    view->setContentOffset({0, view->minContainerOffset().y});
    ScrollBar::create(view);
    content()->setVisible(true);

    // Without these listeners nothing opens the keyboard, which keeps the texts fixed for a
    // reader.
    if (_type == Type::View) return;
    for (const Field& field : FIELDS)
        addTapListener(content()->getVariable(field.node), [this, &field](Touch*) { openKeyboard(field); });
}

void GuildSetting::setGuildId(int64_t guildId) {
    content()->setLabelText("_guildIdLabel", std::to_string(guildId));
    setHandler("_guildIdCopyButton", [guildId] { copyToClipboard(std::to_string(guildId)); });
}

// Keeps one copy to compare with and one to edit. Call it after `init`, since it repaints the
// content and sets the choices of `_policies`.
void GuildSetting::setGuildConfig(const GuildConfig& config) {
    _reference = _shown = config;
    show();
    _policies->setDefaultPolicyInfo(config.policies);
    const auto search = config.policies.find(searchPolicyId());
    if (search == config.policies.end()) return;
    // An empty choice equals no id, so an unknown one leaves the switch as it was. If one choice
    // stands for both states, both passes match and "on", being last, wins.
    for (const bool on : {false, true})
        if (search->second == searchChoiceId(on)) setGuildSearchTargetFlag(on);
}

void GuildSetting::show() {
    for (const Field& field : FIELDS) setPlayerText(content(), field.label, _shown.*field.text, field.lines);
    content()->getVariableAs<GuildEmblem*>("_emblem")->setIcon(_shown.iconType, _shown.iconId);
}

GuildConfig GuildSetting::getGuildConfig() const {
    GuildConfig config = _shown;
    // The choices in `_shown` are only those once given to `setGuildConfig`, so the current ones
    // replace them. The switch is written afterwards, or this assignment would wipe it out.
    config.policies = _policies->getChoiceIds();
    if (const std::optional<int> choiceId = searchChoiceId(_isSearchTarget)) config.policies[searchPolicyId()] = *choiceId;
    return config;
}

bool GuildSetting::changedGuildConfig() const {
    if (!_reference) return true;
    const GuildConfig config = getGuildConfig();
    const auto isOtherText = [&](const Field& field) { return config.*field.text != (*_reference).*field.text; };
    // Goes through the reference's policies only. With {1: 10, 2: 20} there and {1: 10, 3: 30} in
    // the form nothing has changed; {1: 11} would be a change.
    const auto isOtherChoice = [&](const auto& policy) {
        const auto shown = config.policies.find(policy.first);
        return shown != config.policies.end() && shown->second != policy.second;
    };
    return config.iconType != _reference->iconType || config.iconId != _reference->iconId ||
           std::any_of(std::begin(FIELDS), std::end(FIELDS), isOtherText) ||
           std::any_of(_reference->policies.begin(), _reference->policies.end(), isOtherChoice);
}

void GuildSetting::setGuildSearchTargetFlag(bool on) {
    _isSearchTarget = on;
    content()->setSpriteTexture("_guildeSeachConfirmText", "2d/common/09_text/btn/option_text_btn_%s.png", on ? "g_on" : "n_off");
    // Only the button for the other state can be tapped.
    content()->getVariableAs<Control*>("_onButton")->setEnabled(!on);
    content()->getVariableAs<Control*>("_offButton")->setEnabled(on);
}

void GuildSetting::openKeyboard(const Field& field) {
    _keyboard.maxLength = field.maxLength;
    _keyboard.onDone = [this, &field](const std::string& typed) {
        // Trimmed first, so that spaces around the text don't use up its length.
        const std::string text = StringUtil::resize(StringUtil::trim(typed), field.maxLength);
        if (text.empty()) {
            // An empty input is refused with the field's own hint, and the former text stays.
            showPlainMessage(field.whenEmpty);
            return;
        }
        _shown.*field.text = text;
        show();
    };
    _keyboard.open();
}

void GuildSetting::onTappedChangeEmblemButton() {
    auto* const selection = make<GuildeEmblemSelect>();
    // The selection only reports a choice, so it is closed from here. The guard skips all this if
    // the form has gone; `selection` holds the callback itself and therefore exists while it runs.
    selection->_resultCallback = whileAlive(this, [this, selection](int iconType, int iconId) {
        _shown.iconType = iconType;
        _shown.iconId = iconId;
        show();
        selection->close();
    });
    selection->open();
}

}  // namespace talvek::parts
