#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// The root of the draft's cut-ins, whose timelines call for the sound that goes with the result.
class CharaAttensionBase : public BuilderNode {
public:
    static constexpr auto KEY_CLASS_NAME = "CharaAttensionBase";

    void setRank(int rank) { _rank = rank; }
    std::function<void(SceneNode*)> resolveCall(SceneNode* target, const std::string& name) override;

private:
    int _rank = 0;
};

// Announces in which round of the draft the main character was picked. It plays by itself and takes all taps meanwhile.
class CharaAttension : public BuilderPart {
public:
    static CharaAttension* create() { return make<CharaAttension>(); }

    std::function<void()> _finishedCallback;
    // From 1; from 6 on nobody was picked.
    void loadCCB(int number);
    void setCharacterId(int characterId);

private:
    int _variant = 0;
};

}  // namespace talvek::parts
