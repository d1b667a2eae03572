#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <memory>
#include <string>

#include "engine/base/RefCounted.h"
#include "lib/Names.h"

namespace engine {
class SceneNode;
}

namespace talvek::parameter {

namespace master {
class Character;
}
namespace user {
class ProduceScript;
}

// What a run keeps beside its rules: its stories and how they are played, its log, and models that are slow to load.
class ProduceBase {
public:
    static constexpr int32_t NORMAL_SPEED = 1, FAST_SPEED = 3;

    std::shared_ptr<user::ProduceScript> _produceScript;
    int32_t _speedType = NORMAL_SPEED;
    // Texts go on by themselves.
    bool _isAuto = false;
    // What has been explained in this run.
    bool _explainedSpecialTug = false;
    bool _explainedSkill = false;
    bool _explainedDiscountSkill = false;
    bool _explainedMaster = false;
    bool _explainedFightingSpirit = false;
    int64_t _startDatetime = 0;
    // The oldest line first.
    std::list<std::string> _logList;

    ProduceBase();
    ~ProduceBase();

    // Queues the stories of the course and of the main character.
    void startProduce(int32_t mainCharacterId);
    void queueMainStories(int32_t mainCharacterId);
    // From one speed to the other.
    void reproduceSpeedUp();
    void pushLog(const std::string& line);

    // --- Models stay for the whole run. The rules know them only as nodes, so the caller names their class.
    void addCharacterCache(const master::Character* character, SceneNode* model);
    // One that is in no scene, without what was attached to it; null when all are in use.
    template <class CharacterModel>
    CharacterModel* getCharacterCache(const master::Character* character) const {
        auto* const model = dynamic_cast<CharacterModel*>(findUnusedCharacter(character));
        if (model) model->clearAttachModels();
        return model;
    }
    // Held only, so that the next scene has it at once. The first of a name stays.
    void addModelCache(const std::string& name, SceneNode* model);
    void clearCache();

private:
    SceneNode* findUnusedCharacter(const master::Character* character) const;

    std::map<std::string, RefPtr<SceneNode>> _modelCache;
    std::multimap<const master::Character*, RefPtr<SceneNode>> _characterCache;
};

}  // namespace talvek::parameter
