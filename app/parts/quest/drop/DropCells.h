#pragma once

#include <vector>

#include "lib/cc/BuilderNode.h"

namespace engine {
class ListView;
}
namespace talvek::parameter::master {
class QuestArea;
class Rune;
}  // namespace talvek::parameter::master

namespace talvek::parts {

// A kind of rune, and what a set of it does.
class CellRuneInformation : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CellRuneInformation";
    static CellRuneInformation* create();
    void setRune(const parameter::master::Rune* rune);
};

// An extra area and the runes that it is known for.
class CellQuestExtraAreaInformation : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CellQuestExtraAreaInformation";
    static CellQuestExtraAreaInformation* create();
    void setArea(const parameter::master::QuestArea* area);
};

// A list of such cells, one below the other, with so much room above the first.
ListView* createCellList(const Size& size, float topSpace, const std::vector<SceneNode*>& cells);
// Lays a list of these runes, with its scroll bar, over a node that marks its place.
void showRuneList(SceneNode* place, const std::vector<const parameter::master::Rune*>& runes);

}  // namespace talvek::parts
