#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/3d/CharacterModel.h"
#include "engine/scene/SceneNode.h"

namespace talvek {

class AudioHandle;

// The scene on a training ground for one training menu: it keeps the companions moving while the player chooses, and plays the
// main character's training. This class has what all trainings share: one companion who looks on, one who wanders, and the
// kegare. Its owner calls `update` each frame. The models may outlive it, and are given back empty-handed.
class ProduceTrainingOperator : public SceneNode {
public:
    ProduceTrainingOperator();
    ~ProduceTrainingOperator() override;

    // Each comes standing at its place. The third looks on and the fifth wanders; the others train.
    virtual void addTrainingCharacter(parts::CharacterModel* model);
    // Where a dummy stands; null is the origin.
    virtual void addObject(SceneNode* locator);
    void addKegare(SceneNode* locator);
    // Up to two more who look on.
    void addOtherCharacter(parts::CharacterModel* model);

    // The main character trains, beats the kegare that stands at the locator, or trains under the rainbow.
    virtual void addMainCharacter(parts::CharacterModel* model);
    virtual void addMainCharacterWithMonster(parts::CharacterModel* model, SceneNode* locator);
    virtual void addMainCharacterInRainbow(parts::CharacterModel* model);

    // Shown and running, or hidden and standing still.
    void setEnabled(bool enabled);
    void update(float seconds) override;

    void playBattleSe(const std::string& cue);
    // The first motion starts at once, later ones fade in.
    float getCharacterAnimationInterp();

protected:
    using Motion = parts::CharacterModelAnimation;
    // How a training beats a kegare. Props may be null.
    struct Beat {
        const char* rightProp;
        const char* leftProp;
        // Of the motion's file.
        int number;
        float hitTime;
        std::vector<const char*> cues;
    };
    static constexpr char DUMBBELL[] = "3d/models/chara/gm001001/gm001001.c3b";
    static constexpr char WOODEN_SWORD[] = "3d/models/chara/gm003001/gm003001.c3b";
    static constexpr char THROWING_KNIFE[] = "3d/models/chara/gm004001/gm004001.c3b";

    // Counts a companion; true when it is one who trains, and is now a child.
    bool takeTrainee(parts::CharacterModel* model);
    void takeMainCharacter(parts::CharacterModel* model);
    void beatMonster(parts::CharacterModel* model, SceneNode* locator, const Beat& beat);
    void trainInRainbow(parts::CharacterModel* model, int number);

    // Plays a motion once. What follows is dropped when the operator has gone.
    void playThen(parts::CharacterModel* model, Motion motion, float blend, std::function<void()> then);
    void after(SceneNode* node, float seconds, std::function<void()> then);
    // Runs up to the target, which reels, and calls back with the strike.
    void dashAt(parts::CharacterModel* model, EffectSprite3D* target, const Vec3& place, std::function<void()> strike);
    static EffectSprite3D* hold(parts::CharacterModel* model, const char* prop,
                                parts::CharacterModel::BoneType hand = parts::CharacterModel::Bone_RHand);
    static void reel(EffectSprite3D* dummy);
    static float randomBetween(float least, float most);

private:
    // Stands about, and does something now and then.
    struct ActionCharacter {
        parts::CharacterModel* model;
        Motion action;
        float timer;
        void update(float seconds);
    };
    // Walks about a rectangle of the floor.
    class MoveCharacter;
    struct Kegare {
        EffectSprite3D* sprite;
        // Not above 0 during a blink.
        float untilBlink;
    };
    void take(parts::CharacterModel* model);
    ActionCharacter lookOn(parts::CharacterModel* model, Motion idle, Motion action);
    EffectSprite3D* addMonster(SceneNode* locator);
    void blink(size_t kegare);

    bool _firstAnimation = true;
    int _trainingCharacterCount = 0;
    std::optional<ActionCharacter> _actionCharacter;
    std::unique_ptr<MoveCharacter> _moveCharacter;
    std::vector<ActionCharacter> _otherCharacters;
    std::vector<Kegare> _kegares;
    // By cue, since a handle plays one sound at a time.
    std::map<std::string, std::shared_ptr<AudioHandle>> _battleSe;
};

}  // namespace talvek
