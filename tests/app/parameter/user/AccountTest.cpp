#include "lib/Cipher.h"
#include "tests/app/parameter/user/Player.h"

namespace talvek::parameter::user {

namespace {

// As after a start of the game.
Data& startAgain() {
    Data::destroyInstance();
    LocalStorage::destroyInstance();
    return player();
}

}  // namespace

class AccountTest : public PlayerTest {};

TEST_F(AccountTest, TheDeviceKnowsTheAccountUntilItIsCleared) {
    EXPECT_FALSE(player().readAuthId());
    player().setAuthId(5000000000, "uuid", "signature");
    player().setSession("session", "2020-09-13");
    EXPECT_TRUE(startAgain().readAuthId());
    EXPECT_EQ(player().auth.userId, 5000000000);
    EXPECT_EQ(player().auth.uuid, "uuid");
    EXPECT_EQ(player().auth.signature, "signature");
    EXPECT_EQ(player().auth.sessionKey, "");

    player().setGuildId(7);
    player().clear();
    EXPECT_FALSE(startAgain().readAuthId());
    EXPECT_EQ(player().getGuildId(), 0);
}

TEST_F(AccountTest, OtherKeysReadNoCredentials) {
    player().setAuthId(5, "uuid", "signature");
    Account::s_credentialKey = "another key";
    EXPECT_FALSE(startAgain().readAuthId());
    EXPECT_EQ(player().auth.uuid, "");
}

TEST_F(AccountTest, GuildAndReadMarksSurviveAStart) {
    player().setGuildId(9);
    player().setGuildLastInvitedDate(100);
    player().setGuildMemberListReadDate(200);
    EXPECT_EQ(startAgain().getGuildId(), 9);
    EXPECT_EQ(player().getGuildLastInvitedDate(), 100);
    EXPECT_EQ(player().getGuildMemberListReadDate(), 200);
    EXPECT_EQ(player().getGuildLastRequestedDate(), 0);
}

TEST_F(AccountTest, TheGuildsMasterRightsComeWithTheRoleOrItsGroup) {
    build(R"({"mGuildConfig": [{"configType": 20, "configValue": "1"}],
              "mGuildRole": [{"guildRoleId": 1, "guildAuthorityGroupId": 1}, {"guildRoleId": 2, "guildAuthorityGroupId": 1},
                             {"guildRoleId": 3, "guildAuthorityGroupId": 2}]})");
    player().guildRoleId = 1;
    EXPECT_FALSE(player().hasMasterAuthority()) << "without a guild";
    player().setGuildId(9);
    for (const auto& [role, expected] : {std::pair{1, true}, {2, true}, {3, false}, {4, false}}) {
        player().guildRoleId = role;
        EXPECT_EQ(player().hasMasterAuthority(), expected) << role;
        EXPECT_EQ(player().hasMasterAuthorityForGuildId(9), expected) << role;
        EXPECT_FALSE(player().hasMasterAuthorityForGuildId(8));
    }
}

}  // namespace talvek::parameter::user
