#pragma once

#include <vector>

#include "app/api/guild/GuildAnswers.h"
#include "app/parts/BuilderPart.h"
#include "lib/cc/TableViewLambda.h"

namespace talvek {
class ApiHttp;
}

namespace talvek::parts {

// A guild in a list, with a button to visit it and up to two of the list's own.
class GuildListCell : public BuilderPart {
public:
    bool init() override;
    // Hides the date and the two buttons.
    void setGuildData(const parameter::GuildBasicInfo& info);
    void setMessage(const std::string& text);
    void setDate(int64_t time, const std::string& prefix);
    void setButtonR(std::function<void()> action, const std::string& caption);
    void setButtonL(std::function<void()> action, const std::string& caption);
};

// The guilds of one answer.
class GuildCellTableView : public TableViewEasyLambda {
public:
    using Data = api::ListedGuild;
    // Adds what a list has of its own. `remove` takes the row out, if the list is still there.
    using RowSetup = std::function<void(GuildListCell& cell, const Data& guild, const std::function<void()>& remove)>;

    using TableViewEasyLambda::init;
    bool init(SceneNode* clip, RowSetup rowSetup);
    void setValue(const VariantValue& answer);
    bool isEmpty() const { return _guilds.empty(); }

private:
    void remove(int64_t guildId);

    std::vector<Data> _guilds;
};

// Opens the list that a request, which has just been sent, will fill. It takes the request's callbacks.
void showPopupOnResponse(const std::string& title, ApiHttp* request, GuildCellTableView::RowSetup rowSetup);

}  // namespace talvek::parts
