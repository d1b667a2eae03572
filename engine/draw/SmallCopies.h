#pragma once

namespace engine {

class Texture;

// A picture that is drawn clearly smaller than it is needs smaller copies of itself, else its fine lines fall into dots.
// They are made when a picture is first drawn so, and take a third of its memory. One that changes gets none.
class SmallCopies {
public:
    // Of textures, by their GL names.
    static void allow(const Texture* texture);
    static void forbid(const Texture* texture);
    static bool isLacking(const Texture* texture);
    static void make(const Texture* texture);
};

}  // namespace engine
