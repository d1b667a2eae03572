"""Makes pictures small. All that is saved goes through here, so no drawing counts its colours."""
from PIL import Image, ImageChops, ImageStat

# How far colours may be off, of 255, on the average of what is painted and in a single place: so that nobody sees it, and
# so that nobody minds, which saves the threefold size of a picture without a palette.
UNSEEN, FAIR = (1, 24), (2, 60)


def few_colors(image):
    """The picture with as few colours as nobody misses, or with all of them where a palette would show, as in soft light."""
    image = image.convert("RGBA")
    is_opaque = image.getextrema()[3][0] == 255
    for colors in (16, 32, 64, 128, 256):
        small = image.quantize(colors, Image.Quantize.LIBIMAGEQUANT)
        usual, worst = _difference(image, small)
        if any(usual < most and worst < peak for most, peak in ((UNSEEN, FAIR) if colors == 256 else (UNSEEN,))):
            if is_opaque:
                small.putpalette(small.getpalette("RGB"))
            return small
    return image.convert("RGB") if is_opaque else image


def _difference(image, small):
    difference = ImageStat.Stat(ImageChops.difference(_on_black(image), _on_black(small.convert("RGBA"))))
    painted = max(ImageStat.Stat(image.getchannel("A")).mean[0] / 255, 0.01)
    return max(difference.rms) / painted ** 0.5, max(most for _, most in difference.extrema)


def _on_black(image):
    return Image.frombytes("RGBA", image.size, image.convert("RGBa").tobytes())
