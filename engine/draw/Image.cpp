/*
 * Turns PNG, JPEG and WebP data, or raw pixels, into one packed block of pixels without gaps
 * between rows. `initWithData` picks a decoder by the first bytes; each decoder fills a `Decoded`,
 * which is taken over only on success, so a failure leaves the image as it was. Decoded colours
 * with an opacity are stored multiplied by it, and `savePng` reverses that.
 */
#include "engine/draw/Image.h"

#include <GLES2/gl2.h>
#include <jpeglib.h>
#include <png.h>
#include <webp/decode.h>

#include <csetjmp>
#include <cstring>

#include "engine/base/Text.h"
#include "engine/file/FileUtils.h"

namespace engine {

namespace {

constexpr int LONGEST_SIDE = 8192;

// What a decoder fills.
struct Decoded {
    int width = 0, height = 0;
    bool alpha = false;
    std::vector<uint8_t> pixels;

    // Checks the size before any memory is taken, then makes room for exactly the bytes the
    // decoder writes: 100 x 50 pixels need 20000 with opacity and 15000 without.
    bool take(size_t width_, size_t height_, bool alpha_) {
        if (!width_ || !height_ || width_ > LONGEST_SIDE || height_ > LONGEST_SIDE) return false;
        width = int(width_), height = int(height_), alpha = alpha_;
        pixels.resize(width_ * height_ * (alpha ? 4 : 3));
        return true;
    }
};

// The library takes memory for a chunk before it looks whether that is there. Behind the last one may be anything.
bool hasWholeChunks(const uint8_t* bytes, size_t size) {
    constexpr size_t SIGNATURE = 8, HEAD = 8, NAME_AT = 4, SUM = 4;
    // `size - at` can't wrap: `detect` has seen 8 bytes, and the check below keeps each step
    // inside the data.
    for (size_t at = SIGNATURE; size - at >= HEAD;) {
        // The length is big-endian and counts the content only. A first chunk with 13 bytes of
        // content takes 8 + 13 + 4 = 25, so the next one starts at 33.
        const size_t length = size_t(bytes[at]) << 24 | bytes[at + 1] << 16 | bytes[at + 2] << 8 | bytes[at + 3];
        if (HEAD + length + SUM > size - at) return false;
        if (!std::memcmp(bytes + at + NAME_AT, "IEND", 4)) break;
        at += HEAD + length + SUM;
    }
    return true;
}

bool decodePng(const void* bytes, size_t size, Decoded& out) {
    if (!hasWholeChunks(static_cast<const uint8_t*>(bytes), size)) return false;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes, size)) return false;
    // The library mixes up the rows of an interlaced picture with 16 bits.
    constexpr size_t INTERLACE_AT = 28;
    // The linear flag marks a file with 16 bits per channel. Byte 28 follows the signature (8),
    // the chunk head (8) and 12 bytes of header fields.
    const bool isReadable = !(png.format & PNG_FORMAT_FLAG_LINEAR) || !static_cast<const uint8_t*>(bytes)[INTERLACE_AT];
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    const bool alpha = png.format & PNG_FORMAT_FLAG_ALPHA;
    // Asks the library to convert whatever the file holds, such as a palette or grey, to 8 bits
    // per channel. It must agree with the `alpha` given to `take`, which sizes the buffer.
    png.format = alpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    const bool read = isReadable && out.take(png.width, png.height, alpha) &&
                      png_image_finish_read(&png, nullptr, out.pixels.data(), 0, nullptr);
    // Also needed when `take` refuses, since the library then still holds its reading state.
    png_image_free(&png);
    return read;
}

struct JpegErrors {
    // Must stay first: the error handler gets a pointer to `base` and casts it to the whole
    // struct.
    jpeg_error_mgr base;
    std::jmp_buf back;
};

// No object with a destructor may live in here: errors jump out.
bool decodeJpeg(const void* bytes, size_t size, Decoded& out) {
    jpeg_decompress_struct jpeg;
    JpegErrors errors;
    jpeg.err = jpeg_std_error(&errors.base);
    // The library's own handler would end the process.
    errors.base.error_exit = [](j_common_ptr info) { std::longjmp(reinterpret_cast<JpegErrors*>(info->err)->back, 1); };
    errors.base.output_message = [](j_common_ptr) {};
    jpeg_create_decompress(&jpeg);
    // Gives 0 on the way in and 1 when an error below jumps back here. The pixels belong to the
    // caller's `out`, so the jump skips no destructor of theirs.
    if (setjmp(errors.back)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_mem_src(&jpeg, static_cast<const unsigned char*>(bytes), size);
    jpeg_read_header(&jpeg, TRUE);
    // Has to stand between reading the header, which sets the defaults, and the start of
    // decompression, which uses them.
    jpeg.out_color_space = JCS_RGB;
    const bool fits = out.take(jpeg.image_width, jpeg.image_height, false);
    if (fits) {
        jpeg_start_decompress(&jpeg);
        while (jpeg.output_scanline < jpeg.output_height) {
            // Rows are packed: at a width of 10, row 2 starts at byte 60.
            JSAMPROW row = out.pixels.data() + size_t(jpeg.output_scanline) * out.width * 3;
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
        jpeg_finish_decompress(&jpeg);
    }
    jpeg_destroy_decompress(&jpeg);
    return fits;
}

bool decodeWebP(const void* bytes, size_t size, Decoded& out) {
    const auto* data = static_cast<const uint8_t*>(bytes);
    WebPBitstreamFeatures features;
    if (WebPGetFeatures(data, size, &features) != VP8_STATUS_OK) return false;
    if (!out.take(features.width, features.height, features.has_alpha)) return false;
    const int stride = out.width * (out.alpha ? 4 : 3);
    const auto decode = out.alpha ? WebPDecodeRGBAInto : WebPDecodeRGBInto;
    return decode(data, size, out.pixels.data(), out.pixels.size(), stride) != nullptr;
}

// Expects 4 bytes per pixel. Adding 127 rounds to the nearest: 200 at opacity 128 gives 25727 /
// 255 = 100.
void multiplyByOpacity(std::vector<uint8_t>& pixels) {
    for (uint8_t *pixel = pixels.data(), *const end = pixel + pixels.size(); pixel != end; pixel += 4) {
        // Nearly all are opaque or clear.
        const unsigned alpha = pixel[3];
        if (alpha == 0)
            std::memset(pixel, 0, 4);
        else if (alpha != 255)
            for (int part = 0; part < 3; ++part) pixel[part] = uint8_t((pixel[part] * alpha + 127) / 255);
    }
}

// The reverse, with a small loss: 100 at opacity 128 gives 25564 / 128 = 199, not the former 200.
// Clear pixels stay as they are, as nothing can be divided by 0.
void divideByOpacity(std::vector<uint8_t>& pixels) {
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const int alpha = pixels[i + 3];
        if (alpha == 255 || !alpha) continue;
        for (int part = 0; part < 3; ++part) {
            const int straight = (pixels[i + part] * 255 + alpha / 2) / alpha;
            // A colour above its opacity, possible in raw pixels, would overflow: 200 at opacity
            // 100 gives 510, held to 255.
            pixels[i + part] = uint8_t(straight > 255 ? 255 : straight);
        }
    }
}

}  // namespace

Image::Kind Image::detect(const void* bytes, size_t size) {
    const auto* data = static_cast<const char*>(bytes);
    if (!data) return Kind::Unknown;
    if (size >= 8 && !std::memcmp(data, "\x89PNG\r\n\x1a\n", 8)) return Kind::Png;
    if (size >= 3 && !std::memcmp(data, "\xff\xd8\xff", 3)) return Kind::Jpeg;
    // Bytes 4 to 7 hold a length that differs from file to file, so they aren't compared.
    if (size >= 12 && !std::memcmp(data, "RIFF", 4) && !std::memcmp(data + 8, "WEBP", 4)) return Kind::WebP;
    return Kind::Unknown;
}

const PixelFormatInfo& Image::formatInfo(PixelFormat format) {
    // Indexed by the number of the format, so the rows must keep the order of `PixelFormat`.
    static constexpr PixelFormatInfo INFOS[] = {
        {GL_RGBA, GL_RGBA, GL_UNSIGNED_BYTE, 32, false},
        {GL_RGB, GL_RGB, GL_UNSIGNED_BYTE, 24, false},
        {GL_RGB, GL_RGB, GL_UNSIGNED_SHORT_5_6_5, 16, false},
        {GL_ALPHA, GL_ALPHA, GL_UNSIGNED_BYTE, 8, false},
    };
    return INFOS[int(format)];
}

bool Image::initWithData(const void* bytes, size_t size) {
    Decoded decoded;
    bool read = false;
    switch (detect(bytes, size)) {
        case Kind::Png: read = decodePng(bytes, size, decoded); break;
        case Kind::Jpeg: read = decodeJpeg(bytes, size, decoded); break;
        case Kind::WebP: read = decodeWebP(bytes, size, decoded); break;
        case Kind::Unknown: break;
    }
    if (!read) return false;
    if (decoded.alpha) multiplyByOpacity(decoded.pixels);
    _width = decoded.width, _height = decoded.height;
    _format = decoded.alpha ? PixelFormat::RGBA8888 : PixelFormat::RGB888;
    _pixels = std::move(decoded.pixels);
    return true;
}

bool Image::initWithFile(const std::string& path) {
    const ByteBuffer data = FileUtils::readData(path);
    return initWithData(data.bytes(), data.size());
}

bool Image::initWithPixels(const void* pixels, int width, int height, PixelFormat format) {
    if (width <= 0 || height <= 0 || width > LONGEST_SIDE || height > LONGEST_SIDE) return false;
    _width = width, _height = height, _format = format;
    const size_t size = size_t(width) * height * (formatInfo(format).bits / 8);
    _pixels.assign(size, 0);
    // The source must hold `size` bytes in packed rows, 2 per pixel for RGB565. Without a source
    // the pixels stay zero.
    if (pixels) std::memcpy(_pixels.data(), pixels, size);
    return true;
}

bool Image::savePng(const std::string& path) const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = _width, png.height = _height;
    // A copy, because the division by opacity works in place and PNG stores straight colours.
    std::vector<uint8_t> pixels = _pixels;
    switch (_format) {
        case PixelFormat::RGBA8888:
            png.format = PNG_FORMAT_RGBA;
            divideByOpacity(pixels);
            break;
        case PixelFormat::RGB888: png.format = PNG_FORMAT_RGB; break;
        case PixelFormat::A8: png.format = PNG_FORMAT_GRAY; break;
        case PixelFormat::RGB565: return false;
    }
    return png_image_write_to_file(&png, path.c_str(), 0, pixels.data(), 0, nullptr);
}

// Gives the stored value, so RGBA colours come back still multiplied by opacity. Outside the image
// the answer is clear black.
Color4B Image::pixel(int x, int y) const {
    if (x < 0 || y < 0 || x >= _width || y >= _height) return {0, 0, 0, 0};
    const uint8_t* p = _pixels.data() + (size_t(y) * _width + x) * (formatInfo(_format).bits / 8);
    switch (_format) {
        case PixelFormat::RGBA8888: return {p[0], p[1], p[2], p[3]};
        case PixelFormat::RGB888: return {p[0], p[1], p[2]};
        case PixelFormat::A8: return {0, 0, 0, p[0]};
        case PixelFormat::RGB565: break;
    }
    uint16_t packed;
    std::memcpy(&packed, p, 2);
    // Stretches 5, 6 and 5 bits to 0..255: 0xF800 gives red 31 * 255 / 31 = 255, and a green of 31
    // gives 31 * 255 / 63 = 125.
    return {uint8_t((packed >> 11) * 255 / 31), uint8_t((packed >> 5 & 63) * 255 / 63), uint8_t((packed & 31) * 255 / 31)};
}

}  // namespace engine
