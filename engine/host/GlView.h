#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"

namespace engine {

class Image;

// The surface that the game draws on: a window, or pixels off-screen.
class GlView {
public:
    // How the design area fits the frame: whole, with bars on two sides, or in its height, as wide as the frame allows.
    enum class Policy { ShowAll, FixedHeight };
    ~GlView();
    // Null on failure.
    static GlView* create(const std::string& title);
    // Whether there is a GL context. Without one textures have only a size, and the renderer only visits.
    static bool exists();
    // Of the GL ES context: from 2 on; 0 without one.
    static int version();

    // --- Set by the host before the launch.
    static void configure(int width, int height, bool offscreen);

    // Pixels.
    Size frameSize() const { return _frameSize; }
    float retinaFactor() const { return 1; }
    // The design area in the frame, in pixels from the lower left.
    const Rect& viewport() const { return _viewport; }
    // Pixels a point.
    float scale() const { return _scale; }
    void setDesignSize(float width, float height, Policy policy);
    // After the policy: the same as the engine's window size. The frame size before a design size is set.
    Size designSize() const { return _designSize; }
    // From a frame pixel (y down) to a design point (y up).
    Vec2 toDesign(const Vec2& pixel) const;

    // While off, frames visit their nodes and draw nothing. On at first. One that is kept as a picture may take its time.
    void setDrawing(bool drawing, bool isKept = false) { _isDrawing = drawing, _isKept = isKept; }
    bool isDrawing() const { return _isDrawing; }
    // How many a pixel should have where so many figures stand. Several smooth their edges, and only a graphics card gives
    // them for nothing: without one they can double a frame's cost, so they are for one who stands alone, and for pictures.
    // Notes for `endFrame` whether one who stands alone has them.
    int samplesFor(int figures);
    // Told of each frame in a window. When many in a row were late with one who stands alone, he has none any more.
    void endFrame(bool isLate);
    // Whether the surface itself has several.
    bool isSmooth() const { return _isSmooth; }
    void swapBuffers();

private:
    GlView() = default;
    struct Surface;
    std::unique_ptr<Surface> _surface;
    Size _frameSize;
    Size _designSize;
    Rect _viewport;
    float _scale = 1;
    bool _isDrawing = true, _isKept = false, _isSmooth = false, _showsOneAlone = false;
    int _lateFrames = 0;
};

}  // namespace engine
