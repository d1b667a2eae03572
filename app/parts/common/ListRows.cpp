/*
 * Wraps a node in a widget of the given size and can append it to a list.
 */
#include "app/parts/common/ListRows.h"

#include "engine/widget/ListView.h"

namespace talvek::parts {

Widget* createHolder(const Size& size, SceneNode* content) {
    Widget* const holder = Widget::create();
    // The size is the caller's; it isn't taken from the content.
    holder->setContentSize(size);
    if (content) holder->addChild(content);
    return holder;
}

Widget* addHolder(ListView* list, const Size& size, SceneNode* content) {
    Widget* const holder = createHolder(size, content);
    list->pushBackCustomItem(holder);
    return holder;
}

}  // namespace talvek::parts
