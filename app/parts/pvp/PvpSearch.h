#pragma once

#include "app/parts/BuilderPart.h"

namespace talvek::parts {

// Shown while the server looks for an opponent.
class PvpSearch : public BuilderPart {
public:
    static PvpSearch* create() { return make<PvpSearch>(); }
    bool init() override {
        if (!BuilderPart::init("ccbi/parts/pvp/PvpSearch.ccbi")) return false;
        setHandler("_closeButton", [this] { call(_closeCallback); });
        return true;
    }

    std::function<void()> _closeCallback;
};

}  // namespace talvek::parts
