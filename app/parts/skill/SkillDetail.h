#pragma once

#include <vector>

#include "app/parameter/master/SkillTables.h"
#include "engine/layout/NodeLoadedListener.h"
#include "lib/cc/BuilderNode.h"

namespace talvek::parts {

class ProduceDeckOtherButton;

// Explains a skill on two pages: what it does, and what each further level adds and asks for.
class SkillDetail : public BuilderNode, public NodeLoadedListener {
public:
    static constexpr auto KEY_CLASS_NAME = "SkillDetail";
    static constexpr auto LAYOUT_FILE_PATH = "ccbi/parts/SkillDetail.ccbi";
    // DIMMED stands for levels that are not reached yet.
    enum ColorType { BLACK, DIMMED, WHITE };

    static SkillDetail* create() { return dynamic_cast<SkillDetail*>(createFromFile(LAYOUT_FILE_PATH)); }
    void setSkillDetail(const parameter::master::Skill* skill);
    // Dims what lies above this level.
    void setLevel(int level);
    void setLevelDetailLabelColor(int level, ColorType color);
    // The second page alone, on dark ground.
    void showLevelDetail();
    // The first page alone.
    void setSingleButtonMode();

    void onNodeLoaded(SceneNode* node, NodeLoader* loader) override;

private:
    struct LevelRow {
        int level;
        BuilderNode* node;
        // The tables say all of it.
        bool isFilled;
    };
    void showPage(bool isFirst);

    std::vector<LevelRow> _levelRows;
    ProduceDeckOtherButton* _pageButton = nullptr;
    bool _showBase = true;
};

}  // namespace talvek::parts
