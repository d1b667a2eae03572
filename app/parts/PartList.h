#pragma once

#include "engine/layout/NodeLoader.h"
#include "engine/layout/NodeLoaderLibrary.h"
#include "lib/cc/BuilderNode.h"

// The parts that layouts may name. Each feature lists its own in its folder; `register_node_loader` goes through them all.
namespace talvek::parts {

template <class Loader>
void addLoader(const char* className) {
    if (auto* const loader = new (std::nothrow) Loader) {
        NodeLoaderLibrary::shared()->add(className, loader);
        loader->release();
    }
}

// A part is registered under its own name, so that a layout refers to it by its class.
template <class Part, class Base = NodeLoader>
void addPart() {
    addLoader<LoaderFor<Part, Base>>(Part::KEY_CLASS_NAME);
}

void addBattleParts();
void addBattlePreparationParts();
void addChampionshipParts();
void addCharacterParts();
void addComicParts();
void addGachaParts();
void addGrowthParts();
void addGuildParts();
void addHomeParts();
void addMissionParts();
void addProduceParts();
void addPreparationParts();
void addTrainingParts();
void addProduceRewardParts();
void addProfileParts();
void addPvpParts();
void addQuestParts();
void addRuneParts();
void addShopParts();
void addStoryParts();

}  // namespace talvek::parts
