#pragma once

#include <cstdint>

#include "app/parameter/master/ProduceRankTables.h"
#include "app/parameter/master/StatusTables.h"
#include "lib/ProgressiveNumber.h"
#include "lib/cc/BuilderNode.h"

namespace engine {
class Sprite;
}

namespace talvek::parts {

// Shows the part of the sprite's picture between two rates, in its place and in whole points.
void setGaugeWidth(Sprite* sprite, float from, float to, float minWidth);

// The bars that float with a fighter: hit points and the way to its next turn, each with a trail that shows the last
// change, and around them element, rank and the icons of its status effects. Its fighter lets the time pass.
class BattleCharacterGauge : public SceneNode {
public:
    static BattleCharacterGauge* create() { return make<BattleCharacterGauge>(); }
    bool init() override;
    // For a layout that is there already.
    bool initWithRef(BuilderNode* layout);
    BuilderNode* layout() const { return _layout; }
    // Above the head, with the icons on top.
    virtual void asEnemy();

    // Rates run from 0 to 1.
    void setHpRate(float rate, bool animate);
    void setGaugeRate(float rate, bool animate);
    // Marks what lies beyond the rate as lost for good; 0 marks nothing.
    void setHpMaxRate(float rate);

    void setElement(const parameter::master::Element* element);
    void setRank(parameter::master::Rank rank);
    void setRankVisible(bool visible);

    void addIcon(SceneNode* icon);
    // Closes the gaps of icons that have left.
    void replaceIcons();

    void update(float seconds) override;

protected:
    int _iconsPerRow = 3;

private:
    // A bar and the trail of its last change.
    class Bar {
    public:
        void bind(Sprite* front, Sprite* trail);
        void set(float rate);
        void move(float rate, float speed, float delay);
        bool risesTo(float rate) const { return rate > _number.to; }
        void update(float seconds);

    private:
        void show();

        Sprite* _front = nullptr;
        Sprite* _trail = nullptr;
        ProgressiveNumber<float> _number;
        float _delay = 0;
        bool _rising = false;
        uint8_t _trailOpacity = 255;
    };
    void collectNodes();

    RefPtr<BuilderNode> _layout;
    SceneNode* _statusIconsUp = nullptr;
    SceneNode* _statusIcons = nullptr;
    Sprite* _hpReduce = nullptr;
    Bar _hp, _turn;
};

}  // namespace talvek::parts
