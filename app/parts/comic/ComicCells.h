#pragma once

#include <memory>
#include <string>
#include <vector>

#include "lib/cc/BuilderNode.h"

namespace talvek::parameter {
namespace master {
class CharacterGroup;
}
namespace user {
class Comic;
}
}  // namespace talvek::parameter

namespace talvek::parts {

// A comic in a list. A list only knows which row was tapped, so each cell remembers whether the last touch was its own.
class CellComic : public BuilderNode {
public:
    bool init() override;
    // Shows the comic as it stands now.
    virtual void refresh() = 0;
    // Null without one.
    virtual const parameter::user::Comic* getComic() const = 0;
    bool isSelected() const { return _isSelected; }

protected:
    // The gems for reading it to its end. A comic that has none to give is no longer new after this.
    void showReward(const parameter::user::Comic& comic);

    bool _canBeSelected = true;
    bool _isSelected = false;
};

// An episode of the game's own comic, or the announcement of one.
class CellComicCover : public CellComic {
public:
    static constexpr auto KEY_CLASS_NAME = "CellComicCover";

    static CellComicCover* create();
    void setComic(const parameter::user::Comic* comic) { _comic = comic; }
    const parameter::user::Comic* getComic() const override { return _comic; }
    void refresh() override;

private:
    const parameter::user::Comic* _comic = nullptr;
};

// A character with its comics.
struct CellCharacterComicParameter {
    explicit CellCharacterComicParameter(const parameter::master::CharacterGroup* group, bool unlocked = true);
    // Null when the player has no record of it.
    const parameter::user::Comic* firstComic() const { return comics.empty() ? nullptr : comics.front(); }

    std::vector<const parameter::user::Comic*> comics;
    const parameter::master::CharacterGroup* group;
    bool unlocked;
};

// A character's comic.
class CellCharacterComic : public CellComic {
public:
    static constexpr auto KEY_CLASS_NAME = "CellCharacterComic";
    using Parameter = std::shared_ptr<const CellCharacterComicParameter>;

    static CellCharacterComic* create();
    void setParameter(Parameter parameter) { _parameter = std::move(parameter); }
    const Parameter& getParameter() const { return _parameter; }
    const parameter::user::Comic* getComic() const override { return _parameter ? _parameter->firstComic() : nullptr; }
    void refresh() override;

private:
    Parameter _parameter;
};

// When an episode is to come, in two lines.
std::string comicReleaseNotice(int64_t startDatetime);

}  // namespace talvek::parts
