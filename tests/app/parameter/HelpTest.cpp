/*
 * Checks that the help topics hang together: each has either a path or following topics, and the
 * ids of those are found.
 */
#include "app/parameter/Help.h"

#include <gtest/gtest.h>

namespace talvek::parameter {

TEST(Help, EveryTopicIsAPageOrListsTopicsThatExist) {
    EXPECT_EQ(Help::findHelp(Help::ROOT_ID)->findNextHelps().size(), 16u);
    EXPECT_EQ(Help::findHelp(31), nullptr);
    for (const Help& help : Help::s_helps) {
        EXPECT_EQ(help.path.empty(), !help.nextHelpIds.empty()) << help.id;
        for (const Help* next : help.findNextHelps()) EXPECT_NE(next, nullptr) << help.id;
    }
}

}  // namespace talvek::parameter
