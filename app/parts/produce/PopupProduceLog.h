#pragma once

#include <string>
#include <vector>

#include "app/parts/popup/base/PopupBase.h"
#include "engine/text/Label.h"

namespace talvek {
class TableViewLambda;
}

namespace talvek::parts {

// All that has happened in a produce run so far, line by line. Words may be coloured: "<red:word>".
class PopupProduceLog : public PopupBase {
public:
    static PopupProduceLog* create() { return make<PopupProduceLog>(); }
    bool init() override;
    // Oldest first. They read downwards, and the newest are in view.
    void setupListView(const std::vector<std::string>& lines);

protected:
    void setupHandler() override { setupReturnButton(); }

private:
    struct Entry {
        std::string text;
        Size size;
    };
    Label* createLabel() const;
    Size estimateLabelSize(const std::string& text) const;

    std::vector<Entry> _entries;
    float _width = 0;
    RefPtr<Label> _measureLabel;
    TableViewLambda* _tableView = nullptr;
};

}  // namespace talvek::parts
