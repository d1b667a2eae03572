#pragma once

#include <memory>
#include <string>
#include <vector>
#include "app/parameter/master/Goods.h"

namespace talvek::parameter::master {

// Others than these come from the server too.
enum class GachaType : int32_t { RARE = 1, TUTORIAL, TICKET = 5, CHARACTER_EXCHANGE };
enum class DrawLimitType : int32_t { NONE = 1, LIMITED };

inline bool isPaidWithItem(GachaType type) { return type == GachaType::TICKET || type == GachaType::CHARACTER_EXCHANGE; }

// A character that a gacha shows off.
struct GachaRecommend {
    int32_t characterId = 0;
    int32_t extraValue = 0;
    std::string imagePath;
};

// A gacha that is paid with gems. No table brings it: the server's answers do.
class RareGacha {
public:
    using List = std::vector<std::shared_ptr<const RareGacha>>;

    struct Button {
        int32_t buttonDisplayId = 0;
        DrawLimitType drawLimitType{};
        // Counts only for a limited one.
        bool available = false;
        PriceType priceType{};
        int32_t price = 0;
        int32_t drawCount = 0;
        std::string badgeImagePath;
        std::string badgeComment;
    };

    int32_t rareGachaId = 0;
    GachaType gachaType{};
    int32_t categoryType = 0;
    int32_t internalId = 0;
    int32_t displayId = 0;
    int64_t releaseTime = 0;
    // 0 or less: it has no end.
    int64_t endTime = 0;
    std::string bannerImagePath;
    std::string detailImagePath;
    std::string detailPath;
    std::vector<GachaRecommend> recommends;
    // 0 without a limit.
    int32_t remainCount = 0;
    std::vector<Button> buttons;

    // False when something is missing that every gacha has.
    bool read(const VariantMap& map);
    // The sound ones of an answer, in the order in which they are shown.
    static List readList(const VariantMap& answer);
};

}  // namespace talvek::parameter::master
