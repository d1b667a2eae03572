#include "app/parts/novel/commands/Commands.h"

#include <algorithm>

#include "app/parts/novel/Novel.h"
#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"
#include "lib/lua/LuaEngine.h"

namespace talvek::parts::novel {

namespace {

constexpr float LARGEST_NUMBER = 100000;
constexpr size_t LONGEST_TEXT = 2000;

constexpr luaL_Reg GAME_HOOKS[] = {
    {"reward", lua::native<&Novel::reward>},
    {"injure", lua::native<&Novel::injure>},
    {"sleep", lua::native<&Novel::sleep>},
    {"statusChange", lua::native<&Novel::statusChange>},
    {"levelupTraining", lua::native<&Novel::levelupTraining>},
    {"training", lua::native<&Novel::training>},
    {"draftResult", lua::native<&Novel::draftResult>},
    {"draftResultAnim", lua::native<&Novel::draftResultAnim>},
    {"matchResult", lua::native<&Novel::matchResult>},
    {"matchExp", lua::native<&Novel::matchExp>},
    {"aboveEvaluationCharacterIdList", lua::native<&Novel::aboveEvaluationCharacterIdList>},
    {"addCharacterBonus", lua::native<&Novel::addCharacterBonus>},
    {"isTrick", lua::native<&Novel::isTrick>},
    {"selectBattleDifficulty", lua::native<&Novel::selectBattleDifficulty>},
    {"setShinraBattleFlag", lua::native<&Novel::setShinraBattleFlag>},
    {"hasShinraBattle", lua::native<&Novel::hasShinraBattle>},
    {"getLevelupTraining", lua::native<&Novel::getLevelupTraining>},
    {"levelupAllTraining", lua::native<&Novel::levelupAllTraining>},
    {"levelupRandomTraining", lua::native<&Novel::levelupRandomTraining>},
    {"setMasterFlag", lua::native<&Novel::setMasterFlag>},
    {"masterCooltimeEventType", lua::native<&Novel::masterCooltimeEventType>},
    {"cancelFightingSpirit", lua::native<&Novel::cancelFightingSpirit>},
    {"getTargetEvaluation", lua::native<&Novel::getTargetEvaluation>},
    {"addTargetEvaluation", lua::native<&Novel::addTargetEvaluation>},
    {"isMainCharacterGroupId", lua::native<&Novel::isMainCharacterGroupId>},
    {"isCharacterInParty", lua::native<&Novel::isCharacterInParty>},
    {"inspectionResult", lua::native<&Novel::inspectionResult>},
    {"stormTrainingResult", lua::native<&Novel::stormTrainingResult>},
    {"getFitnessValue", lua::native<&Novel::getFitnessValue>},
    {"addSpartaValue", lua::native<&Novel::addSpartaValue>},
    {"getBeatKegareCount", lua::native<&Novel::getBeatKegareCount>},
    {"setReleasedLimitTrainingFlag", lua::native<&Novel::setReleasedLimitTrainingFlag>},
    {"setAppearMonsterFlag", lua::native<&Novel::setAppearMonsterFlag>},
    {"activateRainbowWeather", lua::native<&Novel::activateRainbowWeather>},
    {"activateRainbowPointConverter", lua::native<&Novel::activateRainbowPointConverter>},
    {"finishRainbowWeather", lua::native<&Novel::finishRainbowWeather>},
    {"addWeatherValue", lua::native<&Novel::addWeatherValue>},
    {"showWeatherScore", lua::native<&Novel::showWeatherScore>},
    {"getRainbowTurn", lua::native<&Novel::getRainbowTurn>},
    {"getRainbowDrops", lua::native<&Novel::getRainbowDrops>},
    {"rewardRainbow", lua::native<&Novel::rewardRainbow>},
    {"runRewardAnimation", lua::native<&Novel::runRewardAnimation>},
    {"showKegareScore", lua::native<&Novel::showKegareScore>},
    {"hideKegareScore", lua::native<&Novel::hideKegareScore>},
    {"getSpecialSkillSuccessRate", lua::native<&Novel::getSpecialSkillSuccessRate>},
    {"mainCharacterElement", lua::native<&Novel::mainCharacterElement>},
    {"worthSpecialSkillDiscount", lua::native<&Novel::worthSpecialSkillDiscount>},
    {"lastBattleDifficulty", lua::native<&Novel::lastBattleDifficulty>},
    {"hasSpecialSkill", lua::native<&Novel::hasSpecialSkill>},
    {"enabledSpecialSkillLevelup", lua::native<&Novel::enabledSpecialSkillLevelup>},
    {"isMaxSkillDiscountLevel", lua::native<&Novel::isMaxSkillDiscountLevel>},
    {"hasEventCharacterGroup", lua::native<&Novel::hasEventCharacterGroup>},
    {"getProdcueId", lua::native<&Novel::getProdcueId>},
    {"getRouteId", lua::native<&Novel::getRouteId>},
    {"getPlayerTeamDeadCount", lua::native<&Novel::getPlayerTeamDeadCount>},
    {"getEnemyLeaderCharacterId", lua::native<&Novel::getEnemyLeaderCharacterId>},
    {"getProdcueBattleType", lua::native<&Novel::getProdcueBattleType>},
    {"getNextProdcueBattleType", lua::native<&Novel::getNextProdcueBattleType>},
    {"hasSeed", lua::native<&Novel::hasSeed>},
    {nullptr, nullptr},
};

}  // namespace

void addCommands(LuaEngine& lua) {
    for (const luaL_Reg* const family : {TEXT_COMMANDS, CHARACTER_COMMANDS, SCREEN_COMMANDS, STAGE_COMMANDS, GAME_HOOKS})
        lua.addGlobalFunction(family);
}

int integerAt(const lua::Arguments& in, int position) { return in.needs(position) ? in.integer(position) : 0; }

float numberAt(const lua::Arguments& in, int position) {
    if (!in.needs(position)) return 0;
    const float value = in.number(position), sound = std::clamp(value, -LARGEST_NUMBER, LARGEST_NUMBER);
    in.expect(position, value == sound, "of a usual size");
    return sound;
}

float numberAt(const lua::Arguments& in, int position, float whenAbsent) {
    return in.has(position) ? numberAt(in, position) : whenAbsent;
}

float secondsAt(const lua::Arguments& in, int position, float whenTooLong) {
    const float seconds = numberAt(in, position);
    if (in.expect(position, seconds >= 0 && seconds <= LONGEST_SECONDS, "a time of up to a minute")) return seconds;
    return seconds > 0 ? whenTooLong : 0;
}

float optionalSecondsAt(const lua::Arguments& in, int position) { return in.has(position) ? secondsAt(in, position) : 0; }

uint8_t opacityAt(const lua::Arguments& in, int position) { return uint8_t(std::clamp(numberAt(in, position), 0.f, 1.f) * 255); }

std::string textAt(const lua::Arguments& in, int position) {
    if (!in.needs(position)) return "";
    std::string text = in.text(position);
    if (in.expect(position, text.size() <= LONGEST_TEXT, "of a usual length")) return text;
    size_t end = LONGEST_TEXT;
    // Not inside a letter.
    while (end > 0 && (text[end] & 0xc0) == 0x80) --end;
    return text.substr(0, end);
}

std::string fileAt(const lua::Arguments& in, int position) {
    const std::string path = textAt(in, position);
    if (FileUtils::fileExists(path)) return path;
    in.report(format("there is no file \"%s\"", path.c_str()));
    return "";
}

}  // namespace talvek::parts::novel
