#include "lib/platform/DeviceCamera.h"

#include <algorithm>
#include <utility>

#include "engine/host/Jni.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scheduler.h"
#include "lib/Assert.h"
#include "lib/Singleton.h"

namespace talvek {

namespace {

constexpr auto JAVA_CLASS = "jp/co/brenmoss/vantorquelle/DeviceCamera";

Singleton<DeviceCamera> instance;

// From 18 bits to 8.
uint32_t toByte(int color) { return static_cast<uint32_t>(std::clamp(color, 0, 262143)) / 1024; }

// From the video range of brightness and colour differences, with factors of 1024. Red is the first byte.
uint32_t toPixel(int brightness, int v, int u) {
    const int y = std::max(brightness - 16, 0) * 1192;
    return toByte(y + 1634 * v) | toByte(y - 833 * v - 400 * u) << 8 | toByte(y + 2066 * u) << 16 | 255u << 24;
}

}  // namespace

// --- ImageBuffer

void ImageBuffer::open() {
    const std::lock_guard lock(_mutex);
    _open = true;
}

void ImageBuffer::close() {
    const std::lock_guard lock(_mutex);
    _open = _ready = false;
    _pixels = {};
}

void ImageBuffer::updateFrameBuffer(const uint8_t* nv21, size_t bytes, int width, int height) {
    const std::lock_guard lock(_mutex);
    if (!_open || _ready || width <= 0 || height <= 0) return;
    const size_t columns = width, rows = height, colorRow = (columns + 1) / 2 * 2;
    if (bytes < columns * rows + colorRow * ((rows + 1) / 2)) return;
    if (_pixels.empty()) {
        _pixels.resize(columns * rows);
        _width = width;
        _height = height;
    }
    if (width != _width || height != _height) return;

    uint32_t* pixel = _pixels.data();
    for (size_t row = 0; row < rows; row++) {
        const uint8_t* const brightness = nv21 + row * columns;
        const uint8_t* const colors = nv21 + columns * rows + row / 2 * colorRow;
        for (size_t column = 0; column < columns; column++) {
            const uint8_t* const color = colors + column / 2 * 2;
            *pixel++ = toPixel(brightness[column], color[0] - 128, color[1] - 128);
        }
    }
    _ready = true;
}

void ImageBuffer::take(const std::function<void(const uint32_t*, int, int)>& receiver) {
    const std::lock_guard lock(_mutex);
    if (std::exchange(_ready, false)) receiver(_pixels.data(), _width, _height);
}

// --- DeviceCamera

DeviceCamera* DeviceCamera::getInstance() { return instance.get(); }
void DeviceCamera::destroyInstance() { instance.destroy(); }
DeviceCamera::~DeviceCamera() { stop(); }

void DeviceCamera::start(CaptureDevicePosition position, Quality quality) {
    if (_started) return;
    _started = true;
    setPosition(position);
    Engine::getInstance()->scheduler()->startUpdate(this);
    _frameBuffer.open();
    const float scale = quality == Quarter ? 0.25f : quality == Half ? 0.5f : 1;
    const Size size = Engine::getInstance()->windowPixels() * scale;
    const Jni::Result result = Jni::call(JAVA_CLASS, "start", "(IIZ)V",
                                         {static_cast<int>(size.width), static_cast<int>(size.height), _position == Front});
    ASSERTED(result.found);
}

void DeviceCamera::stop() {
    if (!_started) return;
    _started = false;
    Jni::call(JAVA_CLASS, "stop", "()V");
    _frameBuffer.close();
    _texture = nullptr;
    Engine::getInstance()->scheduler()->stopUpdate(this);
}

void DeviceCamera::setPosition(CaptureDevicePosition position) { _position = position == Unspecified ? Front : position; }

Sprite* DeviceCamera::createSprite(std::function<void(Sprite*)> callback) {
    if (_texture) {
        Sprite* const sprite = Sprite::createWithTexture(_texture);
        applySprite(sprite);
        call(callback, sprite);
        return sprite;
    }
    start(Unspecified, Half);
    Sprite* const sprite = Sprite::create();
    _pendingSprites.push_back({sprite, std::move(callback)});
    return sprite;
}

void DeviceCamera::applySprite(Sprite* sprite) const {
    const Size window = Engine::getInstance()->windowSize();
    sprite->setBlend(BlendMode::none);
    sprite->setPosition(Vec2(window) / 2);
    // The sensor lies on its side.
    sprite->setRotation(90);
    const float height = sprite->getContentSize().height;
    if (height > 0) sprite->setScale(window.height / height);
}

void DeviceCamera::update(float) {
    const bool isFirst = !_texture;
    _frameBuffer.take([this](const uint32_t* pixels, int width, int height) {
        if (!_texture) _texture = Texture::create(width, height, PixelFormat::RGBA8888);
        if (_texture) _texture->update(pixels);
    });
    // Not before the frame has been given back: a callback may stop the camera.
    if (isFirst && _texture) servePendingSprites();
}

void DeviceCamera::servePendingSprites() {
    const RefPtr<Texture> texture = _texture;
    const std::vector<PendingSprite> pending = std::move(_pendingSprites);
    _pendingSprites.clear();
    for (const auto& [sprite, callback] : pending) {
        // Nobody else holds it any more.
        if (sprite->referenceCount() == 1) continue;
        sprite->setTexture(texture);
        applySprite(sprite);
        call(callback, sprite.get());
    }
}

}  // namespace talvek

extern "C" JNIEXPORT void JNICALL Java_jp_co_brenmoss_vantorquelle_DeviceCamera_updateFrameBuffer(JNIEnv* env, jclass,
                                                                                                  jbyteArray frame, jint width,
                                                                                                  jint height) {
    const engine::ByteBuffer bytes = engine::Jni::bytes(env, frame);
    talvek::DeviceCamera::getInstance()->frameBuffer().updateFrameBuffer(bytes.bytes(), bytes.size(), width, height);
}
