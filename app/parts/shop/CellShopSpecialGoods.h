#pragma once

#include "app/parts/shop/CellShopBase.h"

namespace talvek::parts {

// Goods with a row of their own: sales, sets, step-up packages and trainer skills.
class CellShopSpecialGoods : public CellShopBase {
public:
    static constexpr auto KEY_CLASS_NAME = "CellShopSpecialGoods";

    static CellShopSpecialGoods* create();

private:
    void showState() override;
    void setTrainerSkillState(const parameter::master::TrainerSkill& skill);
    void setSpecialSetParameter();
    void setSpecialSetSellState();
    void setStepBonusSetParameter();
    void setBoughtState(const std::string& remaining, const std::string& end);
    void setLimitedGoodsSellState();
    void setRegularGoodsState();
    void updateRestTime();
    void updateWait();
    void grayOut(bool isExpired);
    void lock(const char* refusal);
};

}  // namespace talvek::parts
