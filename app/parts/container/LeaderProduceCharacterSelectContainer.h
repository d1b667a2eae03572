#pragma once

#include "app/parts/character/ProduceCharacterLook.h"
#include "app/parts/container/LeaderCharacterSelectContainer.h"

namespace talvek::parts {

// Of the characters that the player takes into produce runs.
class LeaderProduceCharacterSelectContainer : public LeaderCharacterSelectContainer {
public:
    using ProduceCharacter = parameter::user::ProduceCharacter;

    static LeaderProduceCharacterSelectContainer* create() { return make<LeaderProduceCharacterSelectContainer>(); }
    LeaderProduceCharacterSelectContainer();
    bool init() override;

    // Gives the thumbnail of a character: the used one, filled anew, or one that it makes if that is null. Its middle is
    // its position. The thumbnails' room sets this at launch.
    using ShowThumbnail =
        std::function<SceneNode*(SceneNode* used, const ProduceCharacterLook& look, std::function<void()> onTap)>;
    static ShowThumbnail s_showThumbnail;

protected:
    size_t characterCount() const override { return _characters.size(); }
    int64_t characterId(size_t index) const override;
    void sortCharacters(int order, SortDir direction) override;
    std::string sortText(int order) const override;
    SceneNode* showThumbnail(SceneNode* used, size_t index, int order, std::function<void()> onTap) const override;
    void setLeader(int64_t id) override;

private:
    std::vector<ProduceCharacter*> _characters;
};

}  // namespace talvek::parts
