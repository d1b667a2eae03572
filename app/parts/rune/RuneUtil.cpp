/*
 * Shared helpers for displaying, pricing, selling, equipping and releasing runes. The popups ask
 * first, and their buttons send the request; the player's local data changes only in the request's
 * callback, after which the caller's callback runs. A release is an equip request with a single
 * operation, so both take the same path. Sale prices come from configured factors, and the sale
 * popup previews them with the same calculation that callers can use.
 */
#include "app/parts/rune/RuneUtil.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/CommonAlertText.h"
#include "app/parts/common/CommonMoneyChange.h"
#include "app/parts/mission/MissionHelper.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/home/ChangeToHome.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "lib/Assert.h"
#include "lib/Korean.h"
#include "lib/Localized.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

using parameter::master::Config;
using parameter::user::Rune;
using Operation = api::Rune::Operation;

namespace {

// The order matches `Rune::subOptions`: entry 0 goes to `sub0`. A rune may therefore have no more
// sub options than there are names here.
constexpr const char* SUB_OPTIONS[] = {"sub0", "sub1", "sub2", "sub3"};
// From these on a sale comes with a warning.
constexpr int PRECIOUS_PLUS_COUNT = 9, PRECIOUS_RARITY = 3;
constexpr float SALE_WIDTH = 280, SALE_SPACING = 10, SALE_LINE_HEIGHT = 40, SALE_ROOM = 116;
// Above a lesson's mask.
constexpr float Z_ERROR = 4;

// Reads a comma-separated list: "1,0.5" gives 1 and 0.5. A piece that isn't a number counts as 0
// but keeps its place, so later factors don't shift. An empty text gives no factors.
std::vector<float> readFactors(Config::Type type) {
    std::istringstream text(rules().getConfigValue(type).asString());
    std::vector<float> factors;
    for (std::string piece; std::getline(text, piece, ',');) factors.push_back(float(std::atof(piece.c_str())));
    return factors;
}

// An index outside the list gives 0 and not 1, so a factor that isn't configured adds nothing to a
// sum and turns a product into 0.
float factorAt(const std::vector<float>& factors, int index) {
    return index >= 0 && index < int(factors.size()) ? factors[index] : 0;
}

// Empty when none of them is precious.
std::string saleWarning(const std::vector<const Rune*>& runes) {
    // The two flags may come from different runes: one at +9 and another with rarity 3 together
    // give the combined warning. A rune without master data can't count as rare.
    bool isEnhanced = false, isRare = false;
    for (const Rune* rune : runes) {
        isEnhanced |= rune->plusCount >= PRECIOUS_PLUS_COUNT;
        isRare |= rune->master && rune->master->rarityType >= PRECIOUS_RARITY;
    }
    const char* const word = localized(Localized::RUNE);
    if (isEnhanced && isRare) return sentence("★3이상/강화+9이상의\n%s이 포함되어 있습니다.", word);
    if (isEnhanced) return sentence("강화+9이상의 %s이\n포함되어 있습니다.", word);
    return isRare ? sentence("★3이상의 %s이\n포함되어 있습니다.", word) : "";
}

SceneNode* createSaleContent(const std::vector<const Rune*>& runes) {
    auto* const money = CommonMoneyChange::create();
    const int64_t coin = player().coin;
    // Shows the coins before and after the sale; nothing is booked here.
    money->setup(coin, coin + RuneUtil::getSellValue(runes));
    std::vector<SceneNode*> column{money};
    if (const std::string warning = saleWarning(runes); !warning.empty()) {
        auto* const alert = CommonAlertText::create();
        alert->setText(warning);
        column.push_back(alert);
    }
    const std::string text = sentence("%s을 %d개 판매합니다.\n판매합니까?", localized(Localized::RUNE), int(runes.size()));
    Label* const question = Label::create(text, "fonts/TBPGothic-U.ttf", PopupFrame::TEXT_SIZE);
    question->setTextColor(Color4B::BLACK);
    question->setLineHeight(SALE_LINE_HEIGHT);
    question->setAlignment(HorizontalAlign::Center, VerticalAlign::Center);
    column.push_back(question);

    SceneNode* const content = NodeUtil::createVerticalLayer(column, SALE_WIDTH, SALE_SPACING, NodeUtil::ALIGN_CENTER);
    content->setAnchor({0.5f, 0.5f});
    // Shrinks tall content to the room in the popup but never enlarges it: a height of 145 gives a
    // scale of 0.8, a height of 100 stays at 1.
    content->setScale(std::min(1.f, SALE_ROOM / content->getContentSize().height));
    return content;
}

// "제거ㆍ장착": what the operations do to the slots as they are now.
std::string describe(const parameter::user::BattleCharacter& fighter, const std::vector<Operation>& operations) {
    // The order here is the order of the words in the text, whatever the order of the operations.
    // Each verb appears once: two removals and one equip still read "제거ㆍ장착".
    enum Verb { REMOVE, REPLACE, EQUIP, VERB_COUNT };
    static constexpr const char* WORDS[VERB_COUNT] = {"제거", "교체", "장착"};
    bool isUsed[VERB_COUNT] = {};
    for (const Operation& operation : operations) {
        if (!ASSERTED(operation.positionNo >= 1 && operation.positionNo <= Rune::POSITION_COUNT)) continue;
        // Depends on the slots before the change, so the text has to be made before `book`;
        // afterwards a newly filled slot would read as a replacement.
        const Verb putting = fighter.runeSlots[operation.positionNo - 1] ? REPLACE : EQUIP;
        isUsed[operation.equipFlag ? putting : REMOVE] = true;
    }
    std::string text;
    for (int verb = 0; verb < VERB_COUNT; ++verb) {
        if (isUsed[verb]) text += std::string(text.empty() ? "" : "ㆍ") + WORDS[verb];
    }
    return text;
}

// Repeats on the local fighter what the server has accepted. Equipping goes by the rune's id,
// releasing by the slot's position. The fighter is looked up again because the answer comes later
// than the question.
void book(int64_t userBattleCharacterId, const std::vector<Operation>& operations) {
    auto* const fighter = player().findBattleCharacterById(userBattleCharacterId);
    if (!fighter) return;
    for (const Operation& operation : operations) {
        if (operation.equipFlag)
            fighter->equipRune(operation.userRuneId);
        else
            fighter->releaseRune(operation.positionNo);
    }
}

void showError(const VariantMap& response) {
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::One);
    popup->setTitle(response.at("title").asString());
    popup->setDetailText(response.at("message").asString());
    popup->setButton(PopupFrame::ButtonType::Center, PopupFrame::ButtonSprite::Close);
    popup->setButtonColor(PopupFrame::ButtonType::Center, PopupFrame::ButtonColor::Negative);
    // Closing the error leads to the home scene, so the player doesn't return to the screen where
    // the request failed.
    popup->setCloseCallback([] { scene::changeToHome(scene::HomeType::BATTLE); });
    NodeUtil::setGlobalZOrderRecursion(Z_ERROR, popup);
    popup->open();
}

}  // namespace

void RuneUtil::setLabelOption(BuilderNode* layout, const char* member, const Rune::Option& option) {
    SceneNode* const label = layout->getVariable(member);
    if (!label) return;
    // A status type of zero value means that there is no option. The label is then hidden and
    // keeps its old text, which can't be seen.
    label->setVisible(option.battleStatusType != parameter::master::BattleStatusType{});
    if (label->isVisible()) layout->setLabelText(member, option.getTypeStr() + option.getValueStr());
}

void RuneUtil::setRuneInfo(BuilderNode* layout, const Rune* rune) {
    if (!rune) {
        // Clears the texts without touching visibility; the next rune decides that again for each
        // option it sets.
        for (const char* member : {"main", "bonus"}) layout->setLabelText(member, std::string());
        for (const char* member : SUB_OPTIONS) layout->setLabelText(member, std::string());
        return;
    }
    setLabelOption(layout, "main", rune->mainOption);
    setLabelOption(layout, "bonus", rune->bonusOption);
    for (size_t i = 0; i < rune->subOptions.size(); ++i) setLabelOption(layout, SUB_OPTIONS[i], rune->subOptions[i]);
}

// Adds up price × position factor × option factor, where the option factor is the bonus part plus
// the part for the number of sub options. Entries without a rune or master data are left out.
int64_t RuneUtil::getSellValue(const std::vector<const Rune*>& runes) {
    const std::vector<float> byPosition = readFactors(Config::Type::RUNE_SALE_VALUES);
    const std::vector<float> bySubOptions = readFactors(Config::Type::RUNE_SALE_COEFFICIENTS);
    const float forBonus = factorAt(readFactors(Config::Type::RUNE_SALE_COEFFICIENT), 0);
    int64_t total = 0;
    for (const Rune* rune : runes) {
        if (!ASSERTED(rune && rune->master)) continue;
        const bool hasBonus = rune->bonusOption.battleStatusType != parameter::master::BattleStatusType{};
        // The sub option count is the index itself, so the list's first factor is for a rune with
        // none. The position counts from 1 and needs the -1 below.
        const float options = (hasBonus ? forBonus : 0) + factorAt(bySubOptions, rune->getSubOptionCount());
        // Rounded for each rune, not for the total: a price of 100 with factors 1.25 and 1.5 makes
        // 187.5 and counts as 188.
        total += int32_t(0.5f + float(rune->master->salePrice) * factorAt(byPosition, rune->positionNo - 1) * options);
    }
    return total;
}

void RuneUtil::sell(const std::list<int64_t>& userRuneIds, const std::function<void(int)>& onSold) {
    // The ids are copied into the callback, which runs after the caller's list may be gone. Until
    // then the runes stay in the player's data.
    api::Rune::create()->sale(userRuneIds, [userRuneIds, onSold](int coin) {
        for (const int64_t id : userRuneIds) player().removeRune(id);
        player().updatePrice(parameter::master::PriceType::COIN, coin);
        call(onSold, coin);
    });
}

void RuneUtil::showSellPopup(const std::vector<const Rune*>& runeList, Callback onSold) {
    if (!ASSERTED(!runeList.empty())) return;
    std::list<int64_t> ids;
    // The button's callback keeps ids instead of rune pointers, as the runes might change or go
    // while the popup is open.
    for (const Rune* rune : runeList) ids.push_back(rune->userRuneId);
    auto* const popup = PopupFrame::create(PopupFrame::PopupType::Small, PopupFrame::ButtonNum::Two, createSaleContent(runeList));
    popup->setTitle(sentence("%s을 판매", localized(Localized::RUNE)));
    popup->setButton(PopupFrame::ButtonType::Left, PopupFrame::ButtonSprite::No);
    popup->setButton(PopupFrame::ButtonType::Right, PopupFrame::ButtonSprite::Yes);
    popup->setButtonCallback(PopupFrame::ButtonType::Right,
                             PopupFrame::closing([ids, onSold] { sell(ids, [onSold](int) { call(onSold); }); }));
    popup->open();
}

// Returns the open question, so that a caller can mark its buttons or react to its closing, or
// null when there are no operations or no such fighter.
PopupFrame* RuneUtil::showEquipAndReleasePopup(int64_t userBattleCharacterId, const std::vector<Operation>& operations,
                                               Callback onDone) {
    const auto* const fighter = player().findBattleCharacterById(userBattleCharacterId);
    if (!ASSERTED(!operations.empty()) || !ASSERTED(fighter)) return nullptr;
    const std::string title = describe(*fighter, operations);
    const std::string text =
        format("%s %d개를\n%s하시겠습니까?", localized(Localized::RUNE), int(operations.size()), title.c_str());
    // Everything is captured by value, because the popup and the request outlive this call and the
    // caller's vector.
    return PopupUtil::showYesNoPopup(title, text, [=](PopupFrame* popup) {
        api::Rune* const request = api::Rune::create();
        // Set before the request is sent, so that no failure can slip past it. The null means that
        // `onDone` isn't told of failures.
        onGotApiError(request, nullptr);
        request->equipAndRelease(userBattleCharacterId, operations, [=, close = popup->closer()] {
            // Booked before the popup closes, so whatever runs on closing already reads the new
            // slots. `onDone` waits for the mission popup's callback.
            book(userBattleCharacterId, operations);
            close();
            MissionHelper::openClearedStoryMissionPopup([onDone] { call(onDone); });
        });
    });
}

PopupFrame* RuneUtil::showReleasePopup(int64_t userBattleCharacterId, const Rune& rune, Callback onDone) {
    // With the flag false, the operation reads as a removal in `describe` and empties the slot in
    // `book`.
    return showEquipAndReleasePopup(userBattleCharacterId, {{rune.positionNo, rune.userRuneId, false}}, std::move(onDone));
}

void RuneUtil::onGotApiError(ApiBase* request, Callback onError) {
    // The request is captured as a plain pointer: the handler is stored in the request itself, and
    // a counted reference would keep it alive for good.
    request->_onFailure = [request, onError = std::move(onError)](const std::string&, VariantValue& response, int) {
        // Only a response with a title gets the popup and sets `_skipErrorHandler`. `onError` is
        // called in both cases.
        if (!response.isNull() && response.asMap().has("title")) {
            showError(response.asMap());
            request->_skipErrorHandler = true;
        }
        call(onError);
    };
}

}  // namespace talvek::parts
