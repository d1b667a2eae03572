#pragma once

#include <utility>
#include <vector>
#include "app/api/shop/ApiShop.h"
#include "app/parts/popup/base/PopupFrame.h"

namespace talvek::parts {

// Base of the questions before a purchase, and the choice among them. Each keeps a copy of its goods. The button with the
// price calls `onBuy`, which closes the popup.
class PopupPurchaseConfirm : public PopupFrame {
public:
    using Goods = parameter::master::Goods;
    using Rewards = std::vector<const parameter::master::Reward*>;
    enum class Kind { Picture, Set, BigSet, SpecialSet, TrainerPoint, StepUpPackage };
    class SpecialSet;
    class TrainerPoint;
    class StepUpPackage;
    class StepUpPackageAtHome;

    static PopupFrame* create(const api::ShopInfoResponse* entry, const ButtonCallback& onBuy);
    static Kind analyze(const Goods& goods);
    // All kinds of gems count as one reward, in the place of the first; the number is their sum.
    static std::pair<Rewards, int> getTotalCountWithUniqueRewards(const Rewards& rewards);
    static size_t getUniqueRewardCount(const Rewards& rewards) { return getTotalCountWithUniqueRewards(rewards).first.size(); }

protected:
    // With a layout of the shop's folder, if one is named, and a single button until `offer` is called.
    bool initFrame(const Goods& goods, PopupType type, const std::string& layoutName);
    // Gives the button with the price.
    BuilderNode* offer(const ButtonCallback& onBuy);
    void showNameAndDetail(const char* nameLabel);

    Goods _goods;
};

// Goods that are one thing.
class PopupPurchaseConfirmPicture : public PopupPurchaseConfirm {
public:
    static PopupFrame* create(const Goods& goods, const ButtonCallback& onBuy) {
        return make<PopupPurchaseConfirmPicture>(goods, onBuy);
    }
    bool init(const Goods& goods, const ButtonCallback& onBuy);
};

// Up to four things, and how long they are sold.
class PopupPurchaseConfirmSet : public PopupPurchaseConfirm {
public:
    static constexpr size_t ROWS = 4;
    static PopupFrame* create(const Goods& goods, const ButtonCallback& onBuy) {
        return make<PopupPurchaseConfirmSet>(goods, onBuy, "PopupPurchaseConfirmSet", ROWS);
    }
    bool init(const Goods& goods, const ButtonCallback& onBuy, const char* layoutName, size_t rows);
    void update(float seconds) override;
};

// The same for up to eight.
class PopupPurchaseConfirmBigSet : public PopupPurchaseConfirmSet {
public:
    static PopupFrame* create(const Goods& goods, const ButtonCallback& onBuy) {
        return make<PopupPurchaseConfirmBigSet>(goods, onBuy, "PopupPurchaseConfirmBigSet", 2 * ROWS);
    }
};

// A set that brings a gift on each of the next days.
class PopupPurchaseConfirm::SpecialSet : public PopupPurchaseConfirm {
public:
    static SpecialSet* create(const Goods& goods, const ButtonCallback& onBuy);
    // Only tells of one that was bought.
    static SpecialSet* createBought(const Goods& goods);
    bool init(const Goods& goods);
    // The last one has run out.
    void setReBuyableState();
};

// A level of a trainer skill.
class PopupPurchaseConfirm::TrainerPoint : public PopupPurchaseConfirm {
public:
    static PopupFrame* create(const api::ShopInfoResponse* entry, const ButtonCallback& onBuy) {
        return make<TrainerPoint>(*entry->goods, onBuy);
    }
    bool init(const Goods& goods, const ButtonCallback& onBuy);
};

// A package with the list of its steps; once it is bought, those that were reached are marked.
class PopupPurchaseConfirm::StepUpPackage : public PopupPurchaseConfirm {
public:
    static PopupFrame* create(const api::ShopInfoResponse* entry, const ButtonCallback& onBuy) {
        return make<StepUpPackage>(*entry, onBuy);
    }
    bool init(const api::ShopInfoResponse& entry, const ButtonCallback& onBuy);
};

// The same as the home screen advertises it.
class PopupPurchaseConfirm::StepUpPackageAtHome : public PopupPurchaseConfirm {
public:
    static PopupFrame* create(const Goods& goods, const ButtonCallback& onBuy) { return make<StepUpPackageAtHome>(goods, onBuy); }
    bool init(const Goods& goods, const ButtonCallback& onBuy);
};

}  // namespace talvek::parts
