/*
 * Names the built-in texts by number and gives access to them through one shared object. Callers
 * normally use `localized`, which fetches that object and looks the tag up in the table. Tags and
 * table must be changed together.
 */
#pragma once

namespace talvek {

// The texts that the code itself supplies; all others come with layouts, tables and answers. Korean, UTF-8.
class Localized {
public:
    // The numbers are fixed.
    enum Tag {
        // Starts at 0 and counts on without gaps. A new tag goes right before `TAG_COUNT`, with
        // its text at the table's end; anywhere else it would shift the numbers after it.
        RETRY,
        CONFIRM,
        WARNING,
        AUTO,
        STRENGTH,
        TECHNIQUE,
        BODY,
        MIND,
        BASIC_TRAINING,
        ARM_TRAINING,
        ENDURANCE_TRAINING,
        LEG_TRAINING,
        TECHNIQUE_TRAINING,
        FOCUS_TRAINING,
        ILLEGAL_CHARACTER,
        NAME_EMPTY,
        // Its text contains a `%d` for the greatest length, which the caller has to fill in.
        NAME_TOO_LONG,
        BATTLE_CHARACTER,
        PRODUCE_CHARACTER,
        RUNE,
        RUNE_STORY_MISSION,
        MASTER_RANK,
        HERO_RANK,
        RELEASE_STONE,
        ASK_APPLY_CHANGE,
        ASK_DISCARD_CHANGE,
        ASK_LEAVE_UNCHANGED,
        LEADER,
        NORMAL,
        ACTIVE,
        // Reads the same as `AUTO` but has its own place in the table, so either can be reworded
        // alone.
        AUTO_LABEL,
        STATUS,
        AUTO_ON,
        AUTO_OFF,
        LEVEL_STATUS,
        SECRET_OWNER,
        RAINBOW_MIRACLE,
        RAINBOW_DROP,
        UNDERWORLD,
        ECHO_TEMPLE,
        ENHANCE_QUEST,
        CONNECTION_ERROR,
        ASK_CONNECT_AGAIN,
        GUIDE_RAISE_VELMORA,
        GUIDE_FIND_IN_GACHA,
        GUIDE_WELL_DONE,
        GUIDE_GO_PRODUCE,
        GUIDE_CHOOSE_MAIN,
        GUIDE_CHOOSE_THIS,
        GUIDE_CHOOSE_FELLOWS,
        GUIDE_DECK_MATTERS,
        GUIDE_READY,
        GUIDE_START_PRODUCE,
        GUIDE_TRAIN,
        GUIDE_SIX_TRAININGS,
        GUIDE_TRAINING_POINTS,
        GUIDE_TRAIN_ARMS,
        GUIDE_STAMINA_FALLS,
        GUIDE_TRAIN_AGAIN,
        GUIDE_MAY_FAIL,
        GUIDE_MOST_POINTS,
        GUIDE_STATUS_UP,
        GUIDE_SPEND_POINTS,
        GUIDE_SPEND_ON_ATTACK,
        GUIDE_RANK_UP,
        GUIDE_TARGET_LINE,
        GUIDE_REST,
        GUIDE_GOT_SKILL,
        GUIDE_SET_SKILL,
        GUIDE_SKILLS_CHANGE,
        GUIDE_BUT,
        // Its text carries a `<red:...>` mark, so it needs a label that understands such marks.
        GUIDE_SKILLS_FIXED_LATER,
        GUIDE_UNDERSTOOD,
        GUIDE_RESULTS_DIFFER,
        GUIDE_STRONGEST_TEAM,
        GUIDE_TO_THE_MISSION,
        GUIDE_MISSION_OPEN,
        GUIDE_NOT_ALONE,
        GUIDE_JUST_THIS_TIME,
        GUIDE_COMPANIONS,
        GUIDE_MISSION_READY,
        NOTHING,
        // Not a text: the number of tags, and the first value that `get` answers with an empty
        // text.
        TAG_COUNT
    };

    static Localized* getInstance();
    static void destroyInstance();
    virtual ~Localized() = default;

    // Never null; valid for the whole run.
    const char* get(Tag tag) const;
};

inline const char* localized(Localized::Tag tag) { return Localized::getInstance()->get(tag); }

}  // namespace talvek
