#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parameter {
namespace master {
class Character;
}
namespace user {
class ProduceCharacter;
}
}  // namespace talvek::parameter

namespace talvek::parts {

class ThumbnailEventCharacter;

// One of the characters of a story, on its title banner.
class NovelTitleCharacterThumbnail : public BuilderPart {
public:
    bool init() override;
    void setUserCharacter(const parameter::user::ProduceCharacter* character);
    // The rarity stays.
    void setCharacter(const parameter::master::Character* character);
    void runInAnimation() { runAnimation("in"); }

private:
    ThumbnailEventCharacter* _thumbnail = nullptr;
};

// The banner's mark for a story that several characters share.
class NovelTitleTugIcon : public BuilderPart {
public:
    bool init() override { return BuilderPart::init("ccbi/parts/produce/ProduceNovelTitleTag.ccbi"); }
    void setBg(int tagNumber) { layout()->setSpriteTexture("_bg", "2d/produce/novel/produce_novel_tag_icon_%d.png", tagNumber); }
    void runInAnimation() { runAnimation("in"); }
};

}  // namespace talvek::parts
