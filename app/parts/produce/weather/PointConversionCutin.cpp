/*
 * Plays the cut-in of a point conversion. init fills the layout and starts the timeline for the
 * conversion's source; when that ends, showCells reveals the prepared cells in turn. The OK button
 * plays "out", and only its end removes the node.
 */
#include "app/parts/produce/weather/PointConversionCutin.h"

#include "app/parameter/produce/ThisRun.h"
#include "app/parts/novel/CharacterAnimation.h"
#include "app/parts/produce/reward/ProduceMainCharacterReward.h"
#include "engine/action/Actions.h"
#include "engine/base/Text.h"
#include "lib/Audio.h"

namespace talvek::parts {

namespace {

namespace master = parameter::master;

// By the kind of the source, from 1.
constexpr const char* TIMELINES[] = {"in_red", "in_yellow", "in_green", "in_blue"};
constexpr float MUSIC_VOLUME = 0.3f;
constexpr float CELL_INTERVAL = 0.5f;
constexpr int USUAL_FACE = 1;

}  // namespace

bool PointConversionCutin::init(const parameter::PointConversion& conversion, const master::ExperimentPoint& points) {
    if (!BuilderPart::init("ccbi/parts/produce/specified/03/animation/ProducePointConversionCutin.ccbi")) return false;
    blockTouchEvent();
    Audio::getInstance()->playAccentedSE("se_3052", MUSIC_VOLUME);
    layout()
        ->getVariableAs<CharacterAnimation*>("_mainCharacterAnimation")
        ->setCharacter(thisRun::characters().getMainCharacterParam()->characterId, USUAL_FACE);
    layout()->getVariableAs<BuilderNode*>("_experiencePointAnimation")->runAnimation("Pt3A");

    for (const auto& [type, amount] : conversion.getChanges(points)) {
        auto* const cell = layout()->getVariableAs<ProduceRewardPtCell*>(format("_point%d", int(_cells.size()) + 1).c_str());
        // Changes beyond the cells the layout offers are left out.
        if (!cell) break;
        cell->setBgType(type);
        cell->setPoint(amount);
        // Hidden so that nothing shows during the opening timeline.
        cell->setVisible(false);
        _cells.push_back(cell);
    }
    setHandler("btnOK", [this] { runAnimation("out", [this] { removeFromParent(); }); });
    // The distance from STRENGTH is the index, so STRENGTH itself plays "in_red". The source must
    // be one of the four consecutive types starting there.
    runAnimation(TIMELINES[int(conversion.source) - int(master::EffectStatusType::STRENGTH)], [this] { showCells(); });
    return true;
}

void PointConversionCutin::showCells() {
    float delay = 0;
    // All the sequences start together and differ only in their wait: 0, 0.5, 1 second and so on.
    for (ProduceRewardPtCell* const cell : _cells) {
        runAction(Sequence::create({Delay::create(delay), Call::create([cell] { cell->show(nullptr); })}));
        delay += CELL_INTERVAL;
    }
}

}  // namespace talvek::parts
