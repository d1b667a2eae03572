#include "app/parameter/user/Data.h"
#include "tests/SampleServer.h"

using namespace talvek;
using parameter::user::Data;

using SampleWorld = SampleServerTest;

TEST_F(SampleWorld, ANewPlayerHasAPartyAndMoney) {
    const Data* data = Data::getInstance();
    EXPECT_GT(data->auth.userId, 0);
    EXPECT_GT(data->coin, 0);
    EXPECT_EQ(data->battleCharacters.size(), 6u);
    EXPECT_EQ(data->produceCharacters.size(), 6u);
    EXPECT_GT(data->state.firstEnergy, 0);
}
