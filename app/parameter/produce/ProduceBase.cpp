/*
 * Keeps a run's stories, log and loaded models together. The constructor creates the script and
 * ties it to the theme event that is active at that moment, if there is one. startProduce then
 * queues the stories in a fixed order, so the progress needs its produceId and routeId before that
 * call. The two caches hold references, which keep models alive between scenes until clearCache.
 */
#include "app/parameter/produce/ProduceBase.h"

#include "app/parameter/EventManager.h"
#include "app/parameter/master/EventTables.h"
#include "app/parameter/produce/ThisRun.h"
#include "engine/scene/SceneNode.h"
#include "lib/UnixTime.h"

namespace talvek::parameter {

namespace {
constexpr size_t MAX_LOG_LINES = 100;
}

ProduceBase::ProduceBase() : _produceScript(user::ProduceScript::create()) {
    const master::ThemeEvent* const theme = EventManager::getInstance()->getActiveThemeEvent();
    if (theme && theme->event) _produceScript->_themeEventId = theme->event->eventId;
}

ProduceBase::~ProduceBase() = default;

void ProduceBase::startProduce(int32_t mainCharacterId) {
    _speedType = NORMAL_SPEED;
    queueMainStories(mainCharacterId);
    _startDatetime = UnixTime::getInstance()->getUnixTime();
}

void ProduceBase::queueMainStories(int32_t mainCharacterId) {
    const ProduceProgress& progress = thisRun::progress();
    _produceScript->setCommonMainScript();
    _produceScript->setSectionMainStoryScript(progress.produceId, progress.routeId);
    _produceScript->setSectionMainCharacterScript(mainCharacterId);
}

void ProduceBase::reproduceSpeedUp() {
    if (_speedType == NORMAL_SPEED)
        _speedType = FAST_SPEED;
    else if (_speedType == FAST_SPEED)
        _speedType = NORMAL_SPEED;
}

void ProduceBase::pushLog(const std::string& line) {
    // Makes room first, so a list of 100 lines drops its oldest and is back at 100 after the push.
    if (_logList.size() >= MAX_LOG_LINES) _logList.pop_front();
    _logList.push_back(line);
}

void ProduceBase::addCharacterCache(const master::Character* character, SceneNode* model) {
    if (model) _characterCache.emplace(character, model);
}

SceneNode* ProduceBase::findUnusedCharacter(const master::Character* character) const {
    // One character can have several models here. A node with a parent is in use, so the first
    // without one is taken.
    for (auto [entry, end] = _characterCache.equal_range(character); entry != end; ++entry)
        if (!entry->second->getParent()) return entry->second;
    return nullptr;
}

void ProduceBase::addModelCache(const std::string& name, SceneNode* model) {
    if (model) _modelCache.try_emplace(name, model);
}

void ProduceBase::clearCache() {
    _modelCache.clear();
    _characterCache.clear();
}

}  // namespace talvek::parameter
