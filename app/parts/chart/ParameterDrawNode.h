#pragma once

#include <functional>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/DrawNode.h"
#include "lib/Names.h"

namespace talvek::parts {

// A radar chart: a corner for each value, on the way from the middle to the value's label. The chart lies at the origin
// of the labels' parent. Several charts may share the labels.
//
//     chart->setup(labels, {{hp, maxHp, 0}, {attack, maxAttack, 0}, {speed, maxSpeed, 0}}, blue, white, rim, 1);
//     chart->animate(0.5f);
class ParameterDrawNode : public SceneNode {
public:
    struct VertData {
        float value = 0, max = 0, min = 0;
    };
    using Labels = std::vector<SceneNode*>;

    static ParameterDrawNode* create() { return make<ParameterDrawNode>(); }

    // Shaded from the middle outwards, or in one colour. A value at its maximum reaches as far as the first label.
    void setup(const Labels& labels, const std::vector<VertData>& vertData, const Color4F& innerColor1,
               const Color4F& innerColor2, const Color4F& outlineColor, float width);
    void setup(const Labels& labels, const std::vector<VertData>& vertData, const Color4F& fillColor, const Color4F& outlineColor,
               float width);

    // Grows from where it is, or is there at once.
    void animate(float sec);
    void show();
    std::function<void()> finishedCallback;

    // Both count from the next `animate` or `show` on. A value set here lies a little further out than in `setup`.
    void reset();
    void setVertData(int index, const VertData& data);

    void update(float seconds) override;

private:
    struct Vertex {
        float radius, target, angle, elapsed;
        Vec2 place() const;
    };
    void setupCommon(const Labels& labels, const std::vector<VertData>& vertData, const Color4F& fillColor,
                     const Color4F& outlineColor, float width);
    float radiusOf(const VertData& data) const;
    void redraw();

    std::vector<Vertex> _vertices;
    std::vector<RefPtr<DrawNode>> _fills, _outlines;
    Color4F _fillColor, _outlineColor;
    float _radius = 0;
    float _lineWidth = 0;
    float _duration = 0;
    bool _setup = false;
};

}  // namespace talvek::parts
