#pragma once

#include <memory>
#include <vector>

#include "app/parts/BuilderPart.h"
#include "app/parts/produce/powerup/ArrowPages.h"

namespace engine {
class Sprite;
}

namespace talvek::parameter::master {
enum class BattleStatusType : int32_t;
class BattleStatus;
class ExperimentPoint;
}  // namespace talvek::parameter::master

namespace talvek::parameter::user {
class BattleCharacter;
}

namespace talvek::parts {

class BattleCharacterParameterGraph;
class ProduceStatusUpCell;
class ProduceStatusUpGraphButton;

// The power-up screen's tab of the eight statuses: their graph, and a page for each on which it is raised.
class ProduceMainCharacterStatusUp : public BuilderPart {
public:
    using BattleStatus = parameter::master::BattleStatus;

    static ProduceMainCharacterStatusUp* create() { return make<ProduceMainCharacterStatusUp>(); }
    bool init() override;

    // After each step; when a page is turned to; when a status gets another letter.
    std::function<void()> _changedCallback, _pageChangedCallback, _rankChangedCallback;

    // What was bought until now can't be refunded.
    void initData();
    // Both are changed in place.
    void setBattleCharacter(parameter::user::BattleCharacter* character);
    void setPossessionExp(const std::shared_ptr<parameter::master::ExperimentPoint>& points);
    // Shows which statuses the points suffice for.
    void updateButton();

    void changedBattleCharacterStatus(const BattleStatus* status, int value);
    void setGraphRankSprite(const BattleStatus* status, int value);

    ProduceStatusUpGraphButton* getProduceStatusUpBtn(parameter::master::BattleStatusType type) const;
    ProduceStatusUpGraphButton* getProduceStatusUpBtn(const BattleStatus* status) const;
    // That of the current page, whatever its status.
    SceneNode* getAttackPlusBtn() const;

private:
    struct Page {
        const BattleStatus* status;
        ProduceStatusUpCell* cell;
        ProduceStatusUpGraphButton* button;
        Sprite* rankSprite;
    };

    void addPage(const BattleStatus* status, const std::string& member);
    const Page* findPage(const BattleStatus* status) const;
    void onStatusChanged(const ProduceStatusUpCell* cell);
    void onPageChanged(int page);
    void onTappedProducePolicyBtn();

    parameter::user::BattleCharacter* _battleCharacter = nullptr;
    BattleCharacterParameterGraph* _graph = nullptr;
    ArrowPages _pageView;
    std::vector<Page> _pages;
};

}  // namespace talvek::parts
