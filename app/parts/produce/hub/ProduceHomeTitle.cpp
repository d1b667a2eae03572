/*
 * Puts a title layout, named by the battle turn or fixed for the end of the run, in the middle of
 * its own.
 */
#include "app/parts/produce/hub/ProduceHomeTitle.h"

#include "app/parameter/master/Data.h"
#include "lib/Assert.h"

namespace talvek::parts {

void ProduceHomeTitle::setBattleTitle(const parameter::master::ProduceBattleTurn* battleTurn) {
    if (ASSERTED(battleTurn)) show(battleTurn->homeBattleTitleFilePath);
}

void ProduceHomeTitle::setCompleteTitle() { show("ccbi/parts/produce/headerTitle/PartsProduceHomeHeaderTitleFinalUp.ccbi"); }

void ProduceHomeTitle::show(const std::string& layoutFile) {
    // A layout that fails to load adds nothing. Nothing here removes an earlier title.
    BuilderNode* const title = BuilderNode::createFromFile(layoutFile.c_str());
    if (!ASSERTED(title)) return;
    const Size& room = layout()->getContentSize();
    title->setPosition({room.width / 2, room.height / 2});
    layout()->addChild(title);
}

}  // namespace talvek::parts
