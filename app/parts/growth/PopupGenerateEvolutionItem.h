#pragma once

#include <functional>
#include <vector>

#include "app/parameter/master/ItemTables.h"
#include "app/parts/popup/base/PopupBase.h"

namespace talvek::parts {

// Turns lower evolution items into higher ones, for coins: a row for each rarity, with a count that grows while its button
// is held.
class PopupGenerateEvolutionItem : public PopupBase {
public:
    static PopupGenerateEvolutionItem* create() { return make<PopupGenerateEvolutionItem>(); }
    bool init() override;
    void open(SceneNode* parent, bool isModal = true) override;
    void close() override;

private:
    // How much of its item a row makes.
    struct PossessionEvolutionCell {
        BuilderNode* layout = nullptr;
        const parameter::master::ExchangeEvolutionItem* rule = nullptr;
        int count = 0;

        int64_t needed() const { return int64_t(count) * rule->exchangeItemCount; }
        int held() const;
    };

    bool bindRow(int row);
    void bindCountButton(int row, const char* member, int step);
    void changeCount(int row, int step);
    void updateCell(const PossessionEvolutionCell& cell);
    void updateCoin();
    static int64_t totalCoin(const std::vector<PossessionEvolutionCell>& cells);

    void decide();
    // Tells the player what keeps the exchange from happening.
    bool handleError();
    // What the player was asked about.
    void request(const std::vector<PossessionEvolutionCell>& cells);
    static void bookExchange(const std::vector<PossessionEvolutionCell>& cells, int64_t coin);
    void createItem();
    void finish();

    std::vector<PossessionEvolutionCell> _cells;
    // The finger that is down has changed the count already.
    bool _hasRepeated = false;
};

}  // namespace talvek::parts
