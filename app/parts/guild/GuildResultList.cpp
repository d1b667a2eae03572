/*
 * Shows the guilds of a server answer as a scrolling list in a popup. The popup opens with an
 * empty table and takes over the request's callbacks; the answer then fills the table. For each
 * row the table first sets the guild's common data and then lets the caller's RowSetup add
 * messages, dates and buttons. Rows are reused, so whatever a row shows has to come from _guilds
 * again each time it is filled.
 */
#include "app/parts/guild/GuildResultList.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/common/PlayerText.h"
#include "app/parts/guild/GuildEmblem.h"
#include "app/parts/guild/GuildUtil.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "engine/text/Label.h"
#include "lib/Api/ApiHttp.h"
#include "lib/TimeText.h"
#include "lib/cc/Members.h"
#include "lib/cc/ScrollBar.h"

namespace talvek::parts {

namespace {

constexpr Size ROW_SIZE{320, 190};
constexpr int MESSAGE_LINES = 3;

bool isOwnGuild(int64_t guildId) { return guildId == player().getGuildId(); }

// The player's own guild has its own page; any other is pushed as a scene that gets the id through
// its argument.
void visit(int64_t guildId) {
    if (isOwnGuild(guildId)) return goToGuildPage();
    auto* const argument = scene::createArgument<scene::GuildTopArgument>();
    argument->guildId = guildId;
    scene::Manager::getInstance()->pushScene("GuildTop", argument);
}

void showNotFound(PopupFrame* popup) {
    Label* const label = Label::create("길드를 찾지 못했습니다.", "fonts/TBPGothic-U.ttf", PopupFrame::TEXT_SIZE);
    label->setOutline(Color4B::BLACK, 2);
    popup->setContent(label);
}

}  // namespace

bool GuildListCell::init() { return BuilderPart::init("ccbi/parts/gvg/PartsGuildListCell.ccbi"); }

void GuildListCell::setGuildData(const parameter::GuildBasicInfo& info) {
    setPlayerText(layout(), "_guildNameLabel", info.gn);
    setPlayerText(layout(), "_guildMasterNameLabel", info.n);
    layout()->setLabelText("_guildMemberCountLabel", "인원 %d/%d", info.gmco, info.gmca);
    layout()->getVariableAs<GuildEmblem*>("emblem")->setIcon(info.it, info.ii);
    // A reused row may still show these from its last guild. setDate, setButtonR and setButtonL
    // show theirs again, so they must be called after this method.
    showMembers(layout(), false, {"_rightButtonNode", "_leftButtonNode", "_dateLabel", "_guildLevelLabel", "_guildRankSprite"});
    showMembers(layout(), !isOwnGuild(info.gi), {"_visitGuildButtonNode"});
    // Copies only the id, because info belongs to an entry of _guilds that may be gone by the time
    // of the tap.
    setHandler("_visitGuildButton", [guildId = info.gi] { parts::visit(guildId); });
}

void GuildListCell::setMessage(const std::string& text) { setPlayerText(layout(), "_guildMessageLabel", text, MESSAGE_LINES); }

void GuildListCell::setDate(int64_t time, const std::string& prefix) {
    // The format starts with a space, which separates the prefix from the date.
    layout()->setLabelText("_dateLabel", prefix + dateAndTime(" %Y/%-m/%-d", time));
    showMembers(layout(), true, {"_dateLabel"});
}

void GuildListCell::setButtonR(std::function<void()> action, const std::string& caption) {
    showMembers(layout(), true, {"_rightButtonNode"});
    layout()->setSpriteTexture("_rightButtonText", caption);
    // An empty action leaves the button's present handler as it is.
    if (action) setHandler("_rightButton", std::move(action));
}

void GuildListCell::setButtonL(std::function<void()> action, const std::string& caption) {
    showMembers(layout(), true, {"_leftButtonNode"});
    layout()->setSpriteTexture("_leftButtonText", caption);
    if (action) setHandler("_leftButton", std::move(action));
}

bool GuildCellTableView::init(SceneNode* clip, RowSetup rowSetup) {
    const auto fill = [this, rowSetup = std::move(rowSetup), middle = clip->getContentSize().width / 2](int index,
                                                                                                        SceneNode* used) {
        // The cast relies on this function being the only source of the table's rows.
        auto* const cell = used ? static_cast<GuildListCell*>(used) : make<GuildListCell>();
        const Data& guild = _guilds[index];
        cell->setPositionX(middle);
        cell->setGuildData(guild.info);
        // Removal goes by id and not by index, since the indices shift when a row above is
        // removed. It is usually called from a request's answer, when the list may already be
        // closed, so it does nothing then.
        rowSetup(*cell, guild, whileAlive(this, [this, guildId = guild.info.gi] { remove(guildId); }));
        return cell;
    };
    // The table asks for the count anew through the lambda, so changing _guilds followed by
    // reloadData() is enough.
    if (!init(
            clip->getContentSize(), [this] { return int(_guilds.size()); }, [](int) { return ROW_SIZE; }, fill))
        return false;
    setVerticalFillOrder(FillOrder::TopDown);
    return true;
}

void GuildCellTableView::setValue(const VariantValue& answer) {
    _guilds = api::readGuildList(answer);
    reloadData();
}

void GuildCellTableView::remove(int64_t guildId) {
    const auto isIt = [guildId](const Data& guild) { return guild.info.gi == guildId; };
    // Takes out every entry with that id; an unknown id leaves the list as it was. The id is a
    // copy, so it outlasts the entry it came from.
    _guilds.erase(std::remove_if(_guilds.begin(), _guilds.end(), isIt), _guilds.end());
    reloadData();
}

void showPopupOnResponse(const std::string& title, ApiHttp* request, GuildCellTableView::RowSetup rowSetup) {
    PopupFrame* const popup = PopupUtil::showPlain_(title, PopupFrame::PopupType::Large);
    SceneNode* const clip = popup->layout()->getVariable("_clip");
    auto* const table = make<GuildCellTableView>(clip, std::move(rowSetup));
    clip->addChild(table);
    ScrollBar::create(table);
    // The table hangs in the popup's clip, so guarding the popup's life covers both pointers.
    request->_onSuccess = whileAlive(popup, [popup, table](const std::string&, VariantValue& answer) {
        table->setValue(answer);
        if (table->isEmpty()) showNotFound(popup);
    });
    // Without an answer there is nothing to list, so the popup closes.
    request->_onGivenUp = popup->closer();
}

}  // namespace talvek::parts
