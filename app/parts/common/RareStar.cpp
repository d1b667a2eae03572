/*
 * Builds a row of star layouts on demand and switches each between its lit and its blank picture.
 * Stars once made stay in the row, which owns them as its children, and _stars only points to
 * them. Those beyond the wanted size are hidden rather than removed.
 */
#include "app/parts/common/RareStar.h"

#include "app/parts/common/StarImages.h"
#include "lib/Assert.h"
#include "lib/cc/NodeUtil.h"

namespace talvek::parts {

namespace {

// Indexed by Type, so the order has to match the enum.
constexpr const char* LAYOUTS[] = {"ccbi/parts/common/star/RareStarS.ccbi", "ccbi/parts/common/star/RareStarM.ccbi",
                                   "ccbi/parts/common/star/RareStarL.ccbi"};

void show(const BuilderNode* star, const char* member, bool visible) {
    if (SceneNode* const node = star->getVariable(member)) node->setVisible(visible);
}

}  // namespace

RareStar* RareStar::create(Type type) { return make<RareStar>(type); }

bool RareStar::init(Type type) {
    _type = type;
    return SceneNode::init();
}

void RareStar::setup(int lit, int size) {
    ASSERTED(lit <= size);
    if (lit == _lit && size == int(_stars.size())) return;
    _lit = lit;
    if (!_row) {
        _row = SceneNode::create();
        addChild(_row);
    }
    for (int i = 0; i < size; ++i) {
        if (i == int(_stars.size())) {
            auto* const star = BuilderNode::createFromFile(LAYOUTS[int(_type)]);
            if (!ASSERTED(star)) return;
            _row->addChild(star);
            _stars.push_back(star);
        }
        auto* const star = static_cast<BuilderNode*>(_stars[size_t(i)]);
        const bool isLit = i < lit;
        show(star, "star", isLit);
        show(star, "blank", !isLit);
        // The picture depends on the whole count: going from four to five turns the first four
        // into rainbows too. Large stars keep the picture of their layout.
        if (isLit && _type != Type::Large) star->setSpriteTexture("star", litStarImage(lit, _type == Type::Small ? 's' : 'm'));
        // Each star overlaps the one to its right.
        star->setLocalZOrder(size - i);
    }
    if (_stars.empty()) return;
    _row->setContentSize(
        NodeUtil::alignNodesHorizontal(_stars, _stars.front()->getContentSize().height, 0, NodeUtil::ALIGN_BOTTOM));
    // Half the size to the left and down, so that the row's middle lies on this node's origin.
    _row->setPosition(Vec2(_row->getContentSize()) / -2);
    for (size_t i = 0; i < _stars.size(); ++i) _stars[i]->setVisible(int(i) < size);
}

}  // namespace talvek::parts
