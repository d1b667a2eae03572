#pragma once

#include "app/parameter/Help.h"
#include "engine/widget/Widget.h"
#include "lib/Names.h"

namespace talvek::parts {

class CellNamed;

// A topic in the list of the help. The list tells of taps.
class CellHelp : public Widget {
public:
    static CellHelp* create() { return make<CellHelp>(); }
    bool init() override;
    void setParam(const parameter::Help* help);
    const parameter::Help* getHelp() const { return _help; }

private:
    CellNamed* _cell = nullptr;
    const parameter::Help* _help = nullptr;
};

}  // namespace talvek::parts
