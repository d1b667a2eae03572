#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

#include "engine/draw/Sprite.h"
#include "lib/Names.h"

namespace talvek {

// The newest picture of the camera: handed over by a Java thread, taken by the engine thread.
class ImageBuffer {
public:
    // Frames are taken only in between.
    void open();
    void close();

    // Converts an NV21 frame. Dropped: a frame while the last one still waits, one with too few bytes, and one of another
    // size than the first.
    void updateFrameBuffer(const uint8_t* nv21, size_t bytes, int width, int height);
    // Hands a waiting picture over: RGBA, valid during the call.
    void take(const std::function<void(const uint32_t* pixels, int width, int height)>& receiver);

private:
    std::mutex _mutex;
    std::vector<uint32_t> _pixels;
    int _width = 0, _height = 0;
    bool _open = false;
    bool _ready = false;
};

// Shows in sprites what the device's camera sees.
class DeviceCamera {
public:
    enum CaptureDevicePosition { Back = 0, Front = 1, Unspecified = 2 };
    // Of the screen's size.
    enum Quality { Quarter = 0, Half = 1, Full = 2 };

    static DeviceCamera* getInstance();
    static void destroyInstance();
    virtual ~DeviceCamera();

    void start(CaptureDevicePosition position, Quality quality);
    void stop();
    // Unspecified becomes the front. Counts from the next start on.
    void setPosition(CaptureDevicePosition position);
    CaptureDevicePosition getPosition() const { return _position; }

    // A sprite that fills the screen with the camera's picture; starts the camera if need be. The callback comes once there
    // is a picture, if somebody still holds the sprite then.
    Sprite* createSprite(std::function<void(Sprite*)> callback);
    // Makes any sprite of the picture fill the screen.
    void applySprite(Sprite* sprite) const;
    // Forgets those that wait for the first picture.
    void clearSprites() { _pendingSprites.clear(); }
    // Null before the first picture.
    Texture* getTexture() const { return _texture; }

    void update(float seconds);
    // Frames arrive here. Any thread.
    ImageBuffer& frameBuffer() { return _frameBuffer; }

private:
    struct PendingSprite {
        RefPtr<Sprite> sprite;
        std::function<void(Sprite*)> callback;
    };
    void servePendingSprites();

    ImageBuffer _frameBuffer;
    RefPtr<Texture> _texture;
    std::vector<PendingSprite> _pendingSprites;
    CaptureDevicePosition _position = Back;
    bool _started = false;
};

}  // namespace talvek
