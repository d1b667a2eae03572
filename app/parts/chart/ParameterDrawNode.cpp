/*
 * Draws the chart as one triangle from the middle and one outline segment for each corner. `setup`
 * turns labels and values into angles and target radii but draws nothing; `animate` or `show` then
 * brings the radii to their targets, and `redraw` rebuilds the shapes from them. `_vertices`,
 * `_fills` and `_outlines` share their indices and must stay equally long.
 */
#include "app/parts/chart/ParameterDrawNode.h"

#include <algorithm>
#include <cmath>

#include "app/parts/chart/DrawNodeEx.h"
#include "engine/draw/ShaderProgram.h"
#include "lib/Assert.h"
#include "lib/cc/graphics/CachedGLProgram.h"

namespace talvek::parts {

namespace {

// Keeps the outlines above all fills, whichever were added first.
constexpr int OUTLINE_Z = 1;
// How far out a value at its minimum lies, if it was changed later.
constexpr float CHANGED_RADIUS = 20;

// "graph" shades, "outline" shows plain colours.
void setShader(DrawNode* node, const std::string& name) {
    const std::string path = "shader/parameter_" + name;
    auto* const program = CachedGLProgram::createCacheWithFilenames(path + ".vert", path + ".frag");
    // Without a program the node keeps the shader state it has.
    if (program) node->setShaderState(ShaderState::create(program));
}

}  // namespace

Vec2 ParameterDrawNode::Vertex::place() const { return Vec2(std::cos(angle), std::sin(angle)) * radius; }

// Linear and not clamped: with `_radius` 100, a value of 30 between 10 and 50 lies at 20 / 40 *
// 100 = 50, and one above `max` lies beyond `_radius`. An empty range gives 0 instead of a
// division by zero.
float ParameterDrawNode::radiusOf(const VertData& data) const {
    const float range = data.max - data.min;
    return range == 0 ? 0 : (data.value - data.min) / range * _radius;
}

void ParameterDrawNode::setupCommon(const Labels& labels, const std::vector<VertData>& vertData, const Color4F& fillColor,
                                    const Color4F& outlineColor, float width) {
    ASSERTED(labels.size() == vertData.size());
    stopUpdate();
    _setup = true;
    _lineWidth = width;
    _fillColor = fillColor;
    _outlineColor = outlineColor;
    // The labels must be in place by now: the distance of the first sets the scale for all
    // corners, and the direction of each sets its corner's angle.
    _radius = labels.empty() ? 0 : labels.front()->getPosition().length();
    for (const auto* nodes : {&_fills, &_outlines})
        for (const auto& node : *nodes) node->removeFromParent();
    _fills.clear();
    _outlines.clear();
    _vertices.clear();
    for (size_t i = 0; i < std::min(labels.size(), vertData.size()); ++i) {
        const Vec2 way = labels[i]->getPosition();
        _vertices.push_back({0, radiusOf(vertData[i]), std::atan2(way.y, way.x), 0});
        _outlines.emplace_back(DrawNode::create());
        setShader(_outlines.back(), "outline");
        addChild(_outlines.back(), OUTLINE_Z);
    }
}

void ParameterDrawNode::setup(const Labels& labels, const std::vector<VertData>& vertData, const Color4F& innerColor1,
                              const Color4F& innerColor2, const Color4F& outlineColor, float width) {
    setupCommon(labels, vertData, innerColor1, outlineColor, width);
    while (_fills.size() < _vertices.size()) {
        DrawNodeEx* const fill = DrawNodeEx::create();
        fill->setColor(innerColor1, innerColor2);
        setShader(fill, "graph");
        addChild(fill);
        _fills.emplace_back(fill);
    }
}

void ParameterDrawNode::setup(const Labels& labels, const std::vector<VertData>& vertData, const Color4F& fillColor,
                              const Color4F& outlineColor, float width) {
    setupCommon(labels, vertData, fillColor, outlineColor, width);
    while (_fills.size() < _vertices.size()) {
        _fills.emplace_back(DrawNode::create());
        setShader(_fills.back(), "outline");
        addChild(_fills.back());
    }
}

void ParameterDrawNode::setVertData(int index, const VertData& data) {
    if (!ASSERTED(_setup) || index < 0 || index >= int(_vertices.size())) return;
    _vertices[size_t(index)].target = CHANGED_RADIUS + radiusOf(data);
}

// --- Growing.

void ParameterDrawNode::animate(float sec) {
    if (!ASSERTED(sec > 0.f)) return show();
    _duration = sec;
    // Sets the clock to where the present radius lies on the way: for 0.5 seconds, a radius of 40
    // and a target of 80, 0.25 have passed. A target of 0 must not be divided by.
    for (Vertex& vertex : _vertices) vertex.elapsed = vertex.target == 0 ? 0 : sec * vertex.radius / vertex.target;
    startUpdate();
}

void ParameterDrawNode::update(float seconds) {
    bool isFinished = true;
    for (Vertex& vertex : _vertices) {
        vertex.elapsed = std::min(vertex.elapsed + seconds, _duration);
        const float radius = vertex.target * vertex.elapsed / _duration;
        // A corner beyond its target goes back to it at once: its `elapsed` starts above
        // `_duration` and was just cut down to it.
        const bool isThere = vertex.elapsed >= _duration || vertex.target <= radius;
        vertex.radius = isThere ? vertex.target : radius;
        isFinished = isFinished && isThere;
    }
    redraw();
    if (!isFinished) return;
    // Stopped first, so that the callback may start another growth without having it stopped here.
    stopUpdate();
    call(finishedCallback);
}

void ParameterDrawNode::show() {
    for (Vertex& vertex : _vertices) vertex.radius = vertex.target;
    redraw();
}

void ParameterDrawNode::reset() {
    for (Vertex& vertex : _vertices) vertex.radius = 0;
}

void ParameterDrawNode::redraw() {
    for (size_t i = 0; i < _vertices.size(); ++i) {
        // The last corner joins the first.
        const Vec2 corner = _vertices[i].place(), next = _vertices[(i + 1) % _vertices.size()].place();
        _fills[i]->clear();
        _fills[i]->triangle({}, corner, next, _fillColor);
        _outlines[i]->clear();
        _outlines[i]->segment(corner, next, _lineWidth, _outlineColor);
    }
}

}  // namespace talvek::parts
