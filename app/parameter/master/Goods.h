#pragma once

#include <optional>

#include "app/parameter/master/Records.h"

namespace talvek::parameter::master {

enum class ShopType : int32_t { DEFAULT = 1, GEM, COIN, PVP, ENERGY, TRAINER_SKILL };
enum class SaleType : int32_t { NONE = 1, SALE };
enum class PriceType : int32_t {
    GACHA_TICKET = 1,
    PAID_GEM,
    // Free ones first.
    GEM,
    COIN,
    FRIEND_POINT,
    PVP_POINT,
    GUILD_POINT,
    MONEY,
    TRAINER_POINT
};

// Something that the shop sells. No table brings it: answers of the server do, and whoever reads one fills the fields.
class Goods {
public:
    int32_t goodsId = 0;
    int32_t goodsType = 0;
    ShopType shopType{};
    int32_t displayId = 0;
    std::string name;
    std::string detail;
    int32_t purchaseLimitType = 0;
    int32_t purchaseLimitValue = 0;
    PriceType priceType{};
    int32_t priceItemId = 0;
    int32_t price = 0;
    int64_t rewardGroupId = 0;
    SaleType saleType{};
    // See `getImagePath` and `getImagePath2`.
    std::string imagePath;
    std::string imagePath2;
    // 0 for none.
    int32_t trainerSkillId = 0;
    int32_t stepBonusId = 0;
    // When a term that began with the answer ends.
    std::optional<int64_t> remainingTermEnd;
    int32_t remainingCount = 0;
    // 0 for none.
    int64_t endDatetime = 0;

    void read(const VariantMap& map);

    int32_t getBonusValue() const { return 0; }
    // Money has a sign in place of a picture.
    std::string getPriceImagePath() const;
    std::string priceTypeToString() const;
    bool isTrainerPointGoods() const { return priceType == PriceType::TRAINER_POINT; }

    // Whether it can be bought now.
    bool isValidTerm() const;
    bool isSale() const;
    // In local time; empty when it is sold without end.
    std::string getEndDatetimeString() const;

    // What it gives, the last row of the group first.
    std::vector<const Reward*> getRewards() const;
    // Of the first row of the group.
    int32_t getCount() const;
    int32_t getGemCount() const;
    int32_t getPayedGemCount() const;
    // Its own, else that of the reward.
    std::string getImagePath() const;
    std::string getImagePath2() const;
    const TrainerSkill* getTrainerSkill() const;
};

}  // namespace talvek::parameter::master
