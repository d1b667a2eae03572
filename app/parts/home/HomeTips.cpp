/*
 * Fills the two energy balloons with texts that name the recovery time from the master data.
 */
#include "app/parts/home/HomeTips.h"

#include "app/parameter/master/Data.h"

namespace talvek::parts {

using parameter::master::Config;

namespace {

// The interval is held in seconds and the division drops the rest: 300 gives 5 minutes, and so
// does 330.
int minutesPerPoint(Config::Type interval) { return parameter::master::configInt(interval) / 60; }

}  // namespace

bool EnergyTips::init() {
    if (!BuilderPart::init("ccbi/parts/home/PartsEnergyTips.ccbi")) return false;
    layout()->setLabelText("_labelDetail",
                           "수행, 퀘스트를 시작할 때마다 소비.\n%d분마다 1 회복합니다. Lv. UP으로\n최대 보유량이 증가합니다.\n",
                           minutesPerPoint(Config::Type::FIRST_ENERGY_INTERVAL));
    return true;
}

bool ArenaTips::init() {
    if (!BuilderPart::init("ccbi/parts/home/PartsArenaTips.ccbi")) return false;
    layout()->setLabelText("_labelDetail", "투기장 리그 대전, 실력 테스트를\n시작할 때마다 소비. %d분마다\n1 회복됩니다.",
                           minutesPerPoint(Config::Type::SECOND_ENERGY_INTERVAL));
    return true;
}

}  // namespace talvek::parts
