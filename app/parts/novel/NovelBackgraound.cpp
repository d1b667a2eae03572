/*
 * Shows the place of a story as a layout loaded under this node, and picks its file by the
 * background's id and the state of the produce run. `setBg` takes a snapshot of the run and hands
 * it to `getPath`, which passes the training ground and the draft place on to their own functions.
 * The path functions read only their arguments, so a change in the run shows only after the next
 * `setBg`.
 */
#include "app/parts/novel/NovelBackgraound.h"

#include <iterator>

#include "app/parameter/master/ConfigTables.h"
#include "app/parameter/produce/ThisRun.h"
#include "lib/Assert.h"

namespace talvek::parts {

namespace {

enum BackgroundId { ROOM = 1, HOSPITAL = 4, TRAINING_GROUND = 40, DRAFT_PLACE = 62 };
enum ProduceId { ITSUKUSHIMA = 1, TATARA, KUMONOKUNI };

// By the weather, from 1; the first is for any other.
constexpr const char* WEATHER_GROUNDS[] = {"kumonokuni_practice_field_08", "kumonokuni_practice_field_07",
                                           "kumonokuni_practice_field_04", "kumonokuni_practice_field_05",
                                           "kumonokuni_practice_field_06", "rainbow_road"};

std::string pathOf(const std::string& place) { return "ccbi/parts/novel/novel_bg/bg_nv_" + place + ".ccbi"; }

}  // namespace

NovelBackgraound::Surroundings NovelBackgraound::Surroundings::ofCurrentRun() {
    const parameter::ProduceProgress& progress = thisRun::progress();
    Surroundings run;
    // Outside a run the defaults stand, and the training data is not read.
    if (progress.produceId == 0) return run;
    const parameter::ProduceTraining& training = thisRun::training();
    run.produceId = progress.produceId;
    run.isStormComing = progress.isCommingStorm();
    run.isInFinalArea = progress.isInIzumo();
    run.hasKegare = training.trainingMonsterInfo != nullptr;
    if (training.rainbow) run.weather = training.rainbow->weather;
    return run;
}

// The old place goes first, so a layout that fails to load leaves the node empty.
void NovelBackgraound::setBg(const parameter::master::NovelBackground* background) {
    removeBg();
    BuilderNode* const place = BuilderNode::createFromFile(getPath(background, Surroundings::ofCurrentRun()).c_str());
    if (ASSERTED(place)) addChild(place);
}

void NovelBackgraound::removeBg() { removeAllChildren(); }

std::string NovelBackgraound::getPath(const parameter::master::NovelBackground* background, const Surroundings& run) {
    if (!background) return pathOf("myroom");
    switch (background->novelBgId) {
        case ROOM: return pathOf(run.isStormComing ? "myroom_03" : "myroom");
        case HOSPITAL: return pathOf(run.isStormComing ? "hospital_03" : "hospital_01");
        case TRAINING_GROUND: return getTrainingBackgroundPath(run);
        case DRAFT_PLACE: return getDraftBackgroundPath(run);
        // Taken as it is, so the table must hold the whole path and not just a name for `pathOf`.
        default: return background->novelBgCcbiPath;
    }
}

std::string NovelBackgraound::getTrainingBackgroundPath(const Surroundings& run) {
    if (run.isInFinalArea) return pathOf("izumo_practice_field");
    switch (run.produceId) {
        case ITSUKUSHIMA: return pathOf(run.isStormComing ? "itsukushima_practice_field_02" : "itsukushima_practice_field");
        case TATARA: return pathOf(run.hasKegare ? "tatara_practice_field_kegare" : "tatara_practice_field_01");
        case KUMONOKUNI:
            if (!run.weather) return pathOf("kumonokuni_practice_field_01");
            // The cast turns a negative weather into a huge number, so one check covers both ends.
            // Weather 3 gives field_05; 6 or -1 falls back to entry 0, field_08.
            return pathOf(WEATHER_GROUNDS[size_t(*run.weather) < std::size(WEATHER_GROUNDS) ? *run.weather : 0]);
        default: return pathOf("izumo_practice_field");
    }
}

std::string NovelBackgraound::getDraftBackgroundPath(const Surroundings& run) {
    // The final area comes before the produce id, as it does for the training ground.
    if (run.isInFinalArea) return pathOf("izumo_plaza");
    return pathOf(run.produceId == TATARA ? "tatara_practice_field_01" : "itsukushima_practice_field");
}

}  // namespace talvek::parts
