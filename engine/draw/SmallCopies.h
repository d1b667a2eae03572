#pragma once

namespace engine {

class Texture;

// A picture that is drawn clearly smaller than it is needs smaller copies of itself, else its fine lines fall into dots.
// They are made when a picture is first drawn so, and take a third of its memory. One that changes gets none.
class SmallCopies {
public:
    static void allow(const Texture* texture);
    static void forbid(const Texture* texture);
    static bool areAllowed(const Texture* texture);
    // What GL draws of the texture from now on: 1 is half as wide and high, 2 a quarter, and 0 the whole picture.
    // Choosing between two copies at each pixel would cost a third more where no graphics card draws.
    static void choose(const Texture* texture, int copy);
};

}  // namespace engine
