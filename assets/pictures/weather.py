"""What flies through the air of a training ground."""
from draw import shape

FOLDER = "2d/produce/weather/"

shape(FOLDER + "rain.png", 96, 96, lambda draw: draw.polygon([(59, 2), (60, 2), (38, 94), (35, 94)], "#e4f2ffb0"))
shape(FOLDER + "leaf.png", 32, 32, lambda draw: draw.polygon([(2, 16), (12, 8), (23, 9), (30, 16), (22, 23), (11, 23)], "#8fd870", "#4a9e5c", 1))
shape(FOLDER + "gust.png", 128, 128, lambda draw: draw.polygon([(0, 66), (90, 61), (128, 62), (90, 65)], "#ffffff90"))
shape(FOLDER + "sunbeam.png", 200, 320, lambda draw: [draw.polygon([(200, 0), (x, 320), (x + width, 320)], "#fff4c030")
                                                    for x, width in ((-190, 70), (-70, 46), (20, 60), (120, 30))])
shape(FOLDER + "bolt.png", 120, 320, lambda draw: draw.polygon(
    [(70, 0), (92, 0), (62, 110), (90, 104), (48, 210), (68, 206), (26, 320), (42, 224), (24, 228), (58, 126), (34, 132)], "#fffbd0"))
