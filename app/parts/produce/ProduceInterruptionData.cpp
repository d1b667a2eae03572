/*
 * Fills a summary from the run in memory: the main character with thumbnail and graph, then
 * section, day and place. setup loads the layout first, since the later steps and
 * setVisibleBlurSprite look up their members in it. Without a main character the first part is
 * skipped, and without a course the place is left as the layout has it.
 */
#include "app/parts/produce/ProduceInterruptionData.h"

#include <algorithm>

#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/ThisRun.h"
#include "app/parameter/user/Data.h"
#include "app/parts/character/BattleCharacterParameterGraph.h"
#include "app/parts/thumbnail/ThumbnailEventCharacter.h"
#include "lib/cc/Members.h"

namespace talvek::parts {

void ProduceInterruptionData::setup() {
    loadCCB("ccbi/parts/produce/PartsProduceInterruptionData.ccbi");
    _character = thisRun::characters().mainBattleCharacter;
    if (_character.master) {
        auto* const thumbnail = layout()->getVariableAs<ThumbnailEventCharacter*>("_thumbnail");
        thumbnail->setUserCharacter(player().findProduceCharacter(_character.master->characterId));
        thumbnail->setRareStarVisible(true);
        showMembers(thumbnail, true, {"_element"});
        auto* const graph = layout()->getVariableAs<BattleCharacterParameterGraph*>("_graph");
        // The graph holds an address, so the copy has to be a member; a local one would be gone
        // after setup.
        graph->_battleCharacter = &_character;
        graph->setBaseStatus();
    }

    // A turn of 0 is shown as day 1, a turn of 5 as day 5.
    const parameter::ProduceProgress& progress = thisRun::progress();
    // Left at its start, the run goes on with the first day.
    layout()->setLabelText("_labelProgressInfo", "%d의 권(%d일째)", progress.getSectionId(), std::max(progress.turn, 1));
    const auto* const course = rules().findProduceByProduceId(progress.produceId);
    if (!course) return;
    layout()->setLabelText("_labelPlace", course->produceTitle);
    // The course id fills both gaps with at least two digits: 3 gives
    // "place03/home_produce_03_blur.png".
    layout()->setSpriteTexture("_spriteBlur", "2d/home/produce/place/place%02d/home_produce_%02d_blur.png", course->produceId,
                               course->produceId);
}

void ProduceInterruptionData::setVisibleBlurSprite(bool visible) { showMembers(layout(), visible, {"_spriteBlur"}); }

}  // namespace talvek::parts
