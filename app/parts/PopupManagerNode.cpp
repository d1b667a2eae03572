/*
 * Makes each popup a step whose closing starts the next.
 */
#include "app/parts/PopupManagerNode.h"

#include "lib/cc/OneByOne.h"

namespace talvek::parts {

void PopupManagerNode::setup(std::vector<PopupFrame*>&& popups, const std::function<void()>& done) {
    OneByOne* const steps = OneByOne::create(this);
    for (PopupFrame* const popup : popups) {
        // The step keeps its popup alive until its turn. `next` is set before opening, so even an
        // immediate close moves on.
        steps->add([popup = RefPtr<PopupFrame>(popup)](const OneByOne::Done& next) {
            popup->setCloseCallback(next);
            popup->open();
        });
    }
    steps->add([done](const OneByOne::Done& end) {
        call(done);
        end();
    });
}

}  // namespace talvek::parts
