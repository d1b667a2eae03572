/*
 * Plays through the API requests without any screen and checks that client and server agree
 * afterwards. A test sends a request through ask(), which waits with settle() and hands back the
 * raw answer, and then books the result on the player. expectInStep() downloads the player's data
 * anew and compares it with these bookings, so that one left out or made twice shows. The steps
 * within a test build on each other: what one request earns is spent by a later one, and ids from
 * one answer go into the next request, so their order matters.
 */
#include <map>
#include <sstream>

#include "app/api/ApiSession.h"
#include "app/api/DataDownload.h"
#include "app/api/StartupFlow.h"
#include "app/api/championship/ApiPvpEvent.h"
#include "app/api/character/ApiCharacter.h"
#include "app/api/comic/ApiComic.h"
#include "app/api/event/ApiEvent.h"
#include "app/api/event/ApiThemeEvent.h"
#include "app/api/friend/ApiFollow.h"
#include "app/api/gacha/ApiGacha.h"
#include "app/api/gift/ApiGift.h"
#include "app/api/guild/ApiGuild.h"
#include "app/api/mission/ApiMission.h"
#include "app/api/produce/ApiProduce.h"
#include "app/api/pvp/ApiPvp.h"
#include "app/api/quest/ApiQuest.h"
#include "app/api/rune/ApiRune.h"
#include "app/api/shop/ApiShop.h"
#include "app/api/tower/ApiQuestChallenge.h"
#include "app/api/tutorial/ApiTutorial.h"
#include "app/parameter/GuildConfig.h"
#include "app/parameter/Stores.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/produce/Produce.h"
#include "app/parameter/user/Data.h"
#include "app/parameter/user/GiftManager.h"
#include "app/parameter/user/Pvp.h"
#include "app/scene/tutorial/TutorialManager.h"
#include "lib/Api/Api.h"
#include "lib/UnixTime.h"
#include "tests/SampleServer.h"
#include "tests/TestServer.h"

using namespace talvek;
using namespace talvek::api;
using parameter::master::Item;
using parameter::master::PriceType;
using parameter::user::BattleCharacter;
using parameter::user::GiftManager;
using scene::TutorialManager;

namespace {

constexpr int THEME_EVENT = 10, POINT_EVENT = 20, CHAMPIONSHIP = 40;
constexpr int LIMITED_AREA = 400102;

// Has no parameters and sets no callbacks of its own, so that ask() can read the whole answer. The
// base's request() has to be named with its class, as the one declared here hides it.
struct HomeVisit : ApiHttp {
    static HomeVisit* create() { return make<HomeVisit>(); }
    void request() { ApiHttp::request("home/info/get", VariantMap()); }
};

// Plays the sample world by its requests alone, and does with the answers what the screens would. Afterwards a new
// download has to bring nothing new.
class PlayByRequests : public SampleServerTest {
protected:
    void SetUp() override {
        SampleServerTest::SetUp();
        TutorialManager::getInstance()->_section = TutorialManager::FINISHED;
    }

    // Until all is answered, and well.
    void settle() {
        // An ASSERT leaves only this method and not the test that called it: the failure is on
        // record, but the caller goes on. A popup counts as a failure too and is told with its
        // text. The list is emptied so that the next settle() does not report it again.
        ASSERT_TRUE(finish());
        for (const Notice& notice : notices) ADD_FAILURE() << notice.title << ": " << notice.text;
        notices.clear();
    }
    // For a request whose callbacks the caller sets.
    template <class Request, class Send>
    VariantMap ask(Send send) {
        Request* const request = Request::create();
        VariantMap answer;
        std::string path;
        // Set before send() starts the request. It writes into locals of this method, which
        // therefore have to live until the answer is in: hence settle() before the return. A
        // request that is answered more than once leaves its last answer.
        request->_onSuccess = [&](const std::string& url, VariantValue& response) {
            path = url;
            answer = response.asMap();
        };
        send(*request);
        settle();
        EXPECT_FALSE(path.empty()) << typeid(Request).name();
        return answer;
    }
    template <class Request>
    VariantMap ask() {
        return ask<Request>([](Request& request) { request.request(); });
    }

    // One line of text, so that a failed comparison shows both sides whole. Free and paid gems are
    // added up, so their split does not count. The map sorts the items by id, which makes their
    // order in the player's list irrelevant, and a count of 0 is left out, so that an item used up
    // equals one that is not listed. Three of item 7 read as 7x3.
    static std::string belongings() {
        std::ostringstream text;
        text << "gems " << player().freeGem + player().paidGem << " coin " << player().coin << " points " << player().pvpPoint
             << " " << player().trainerPoint << " level " << player().state.level << " exp " << player().state.totalExp
             << " energy " << player().state.firstEnergy << " " << player().state.secondEnergy << " runes "
             << player().runes.size() << " characters " << player().produceCharacters.size() << " "
             << player().battleCharacters.size() << " items";
        std::map<int, int> items;
        for (const auto& item : player().items)
            if (item->count > 0) items[item->master->itemId] = item->count;
        for (const auto& [id, count] : items) text << " " << id << "x" << count;
        return text.str();
    }
    // Takes the text before the download, which brings the server's view of the player. Whatever
    // the server has granted or taken must have been booked here by then, or the two texts differ.
    // Pointers into the player's lists have to be fetched anew afterwards.
    void expectInStep() {
        const std::string played = belongings();
        bool isDone = false;
        download([&] { isDone = true; });
        ASSERT_TRUE(runUntil([&] { return isDone; }));
        EXPECT_EQ(played, belongings());
    }

    // The first four, or fewer if the player has fewer; callers that use the fourth rely on there
    // being one. The characters stay the player's, so a pointer must not be used after its
    // character has been removed.
    std::vector<BattleCharacter*> party() {
        std::vector<BattleCharacter*> members;
        for (const auto& character : player().battleCharacters)
            if (members.size() < 4) members.push_back(character.get());
        return members;
    }
    // Won by that party.
    scene::BattleResult win(int64_t enemyId) {
        using Entry = scene::BattleRecords::EntryCharacter;
        // There is one battle for the whole fixture, and the result only points to it. Another
        // win() therefore changes the party and the opponent of an earlier result too, so each
        // result has to be sent before the next is made.
        battle->party.members.clear();
        for (const BattleCharacter* member : party()) battle->party.members.push_back(std::make_shared<Entry>(*member));
        battle->enemyUserId = enemyId;
        scene::BattleResult result;
        result.type = BattleResultType::WIN;
        result.argument = battle.get();
        result.gameTime = 30;
        return result;
    }
    // A key that is missing means no reward and is passed over: fcr, for one, comes only with the
    // first clear of a stage.
    void credit(const VariantMap& answer, const char* key) {
        if (answer.has(key)) player().saveReward(QuestFinish::makeReward(answer.at(key).asMap()).get());
    }
    void credit(const scene::BattleRecords::Reward& drops) {
        player().saveBattleReward(drops.coin, drops.strengthBall, drops.fg);
    }
    static scene::BattleRecords::Reward sum(const std::vector<QuestStart::Drop>& drops) {
        scene::BattleRecords::Reward total;
        for (const auto& [wave, place, reward] : drops) {
            total.coin += reward.coin;
            total.strengthBall += reward.strengthBall;
            total.fg += reward.fg;
        }
        return total;
    }
    static scene::BattleRecords::Reward sum(const VariantVector& drops) {
        scene::BattleRecords::Reward total;
        for (const VariantValue& drop : drops) {
            total.coin += drop.asMap().at("c").asInt();
            total.strengthBall += drop.asMap().at("sb").asInt();
            total.fg += drop.asMap().at("fg").asInt();
        }
        return total;
    }

    // Starts the stage, wins it and books what it brought. Two enemies go out with the start, and
    // two drops must come back. Their sum has to be in the result before QuestFinish is given it,
    // but goes to the player only after the answer. The rewards under r and fcr follow, and then
    // the state under us. The answer is returned so that a caller can see whether it had an fcr.
    VariantMap playQuest(const parameter::master::QuestStage* stage) {
        std::vector<QuestStart::Drop> drops;
        QuestStart* const start = QuestStart::create();
        start->_onGotResponse = [&](auto&& found, auto&&) { drops = std::move(found); };
        const auto enemy = std::make_shared<QuestStartEnemyRequest>(QuestStartEnemyRequest{1, 4, true});
        start->request(stage, party(), {enemy, enemy});
        settle();
        EXPECT_EQ(drops.size(), 2u);

        scene::BattleResult result = win(0);
        result.reward = sum(drops);
        const VariantMap answer = ask<QuestFinish>([&](QuestFinish& request) { request.request(stage, result); });
        credit(result.reward);
        for (const char* key : {"r", "fcr"}) credit(answer, key);
        QuestFinish::applyUserState(answer.at("us").asMap());
        return answer;
    }
    void openGifts() {
        GiftManager& box = *GiftManager::getInstance();
        GiftGet::create()->request(nullptr, true);
        settle();
        // Opens one gift at a time. Each answer has to shorten the list, or the loop would never
        // end: ASSERT_LT leaves it in that case.
        while (!box.getGiftList().empty()) {
            const size_t count = box.gifts.size();
            GiftOpen::create()->request({box.gifts.front()->userGiftId}, [] {});
            settle();
            ASSERT_LT(box.gifts.size(), count);
        }
    }

    RefPtr<scene::BattleRecords::Argument> battle =
        RefPtr<scene::BattleRecords::Argument>::adopt(new scene::BattleRecords::Argument);
};

}  // namespace

TEST_F(PlayByRequests, QuestsEarnWhatAwakensACharacter) {
    std::vector<std::shared_ptr<BattleCharacter>> supporters;
    QuestSupporterListGet* const request = QuestSupporterListGet::create();
    request->_onGotResponse = [&](auto&& found) { supporters = found; };
    request->request();
    settle();
    ASSERT_FALSE(supporters.empty());
    EXPECT_GT(supporters.front()->hp, 0);

    const auto* const stage = rules().findQuestStage(101, parameter::DifficultyType::NORMAL, 1);
    // Only the first of the five clears may have an fcr. The event asked for below is expected to
    // stand at 50 points after them, which is 10 for each win.
    for (int i = 0; i < 5; ++i) EXPECT_EQ(playQuest(stage).has("fcr"), i == 0);
    EXPECT_FALSE(ask<QuestCharacterRankGet>([](auto& get) { get.request(101, 1); }).at("crl").asVector().empty());
    EXPECT_FALSE(ask<QuestSkillRankGet>([](auto& get) { get.request(101, 1); }).at("skillRanks").asVector().empty());

    std::vector<std::shared_ptr<parameter::master::Event>> events;
    EventTop::create()->request([&](const auto& found) { events = found; });
    std::shared_ptr<EventPointParam> event;
    EventPointTop::create()->request(POINT_EVENT, [&](auto found) { event = found; });
    settle();
    ASSERT_TRUE(event);
    EXPECT_FALSE(events.empty());
    const auto kind = parameter::master::EventPointType::BATTLE;
    EXPECT_EQ(event->userPoints.at(kind)->point, 50);
    // The goods are bought first, then the gifts are opened, and only then is the stone counted:
    // it has to be among the player's items before it can be spent on the awakening.
    EventPointExchange::create()->request(&event->goods.find(kind)->second, [] {});
    settle();
    openGifts();

    const int characterId = player().getProduceLeader()->master->characterId, stone = 1170001;
    ASSERT_GT(player().getItemCount(stone), 0);
    CharacterAwaken::create()->request(characterId, {{stone, 1}},
                                       [&](int awakenCount) { player().getProduceLeader()->awakenCount = awakenCount; });
    settle();
    EXPECT_EQ(player().getProduceLeader()->awakenCount, 1);
    // The callback above only takes over the new awakenCount, so the stone and the coins are taken
    // off here. updatePrice() adds, hence the minus. The 1 asks for the price of the first
    // awakening.
    player().subItem(stone, 1);
    player().updatePrice(PriceType::COIN, -rules().findCharacterAwakenConsumeCoin(1)->coin);
    expectInStep();

    MissionListGet::Groups missions;
    MissionListGet::create()->request([&](auto found) { missions = std::move(found); });
    settle();
    ASSERT_FALSE(missions.empty());
    EXPECT_TRUE(missions.front()->missions.front().mission);
}

TEST_F(PlayByRequests, TheTowerTheArenaAndTheChampionship) {
    const int64_t opening = rules().findEventByEventId(CHAMPIONSHIP)->eventStartDatetime;
    // Moves the server's time to one hour after the championship opens: with 7200 seconds to go,
    // the order is to go forward by 10800. The tower and the arena are played at that time too.
    server.order("forward " + std::to_string(UnixTime::getInstance()->getRemainingSecondsFrom(opening) + 3600));
    constexpr int quest = 1, floor = 1, difficulty = 1;
    const VariantMap begun = ask<QuestChallenge>([&](auto& start) { start.start(quest, floor, difficulty, party()); });
    player().setUserState(begun.at("us").asMap(), false);
    scene::BattleResult result = win(0);
    const VariantMap climbed = ask<QuestChallenge>([&](auto& end) { end.finish(quest, floor, difficulty, result); });
    credit(climbed, "fcr");
    QuestFinish::applyUserState(climbed.at("us").asMap());
    ask<QuestChallenge>([&](auto& get) { get.getGuildMember(quest, difficulty); });
    ask<QuestChallenge>([&](auto& get) { get.getRanking(quest, difficulty); });
    EXPECT_TRUE(ask<QuestChallenge>([&](auto& get) { get.getSkillRanking(quest, difficulty, 1); }).has("srl"));
    EXPECT_TRUE(ask<QuestChallenge>([&](auto& get) { get.getCharacterRanking(quest, difficulty, 1); }).has("crl"));

    // The arena.
    PvpTop::create()->request(nullptr);
    settle();
    EXPECT_GT(player().state.pvpRate, 0);
    ask<PvpDeckUpdate>([&](auto& update) { update.request(party()); });
    const int64_t opponent = ask<PvpMatching>().at("eui").asLong();
    // Copies and not pointers, as fight() is given the characters themselves. The same deck fights
    // again a week later, at the end of the test.
    std::vector<BattleCharacter> deck;
    for (const BattleCharacter* member : party()) deck.push_back(*member);
    ask<PvpFight>([&](auto& start) { start.fight(deck, opponent); });
    result = win(opponent);
    const VariantMap won = ask<PvpResult>([&](auto& end) { end.request(result); });
    player().pvpPoint += won.at("pvpPoint").asInt();
    QuestFinish::applyUserState(won.at("us").asMap());
    ask<DeckInfoGet>([&](auto& get) { get.request(opponent); });

    auto& arena = *parameter::user::Pvp::getInstance();
    PvpRankGet::create()->request(true, [] {});
    PvpRankGet::create()->request(false, [] {});
    GetUserDeck::Deck defence;
    GetUserDeck::create()->request(opponent, true, [&](GetUserDeck::Deck&& found) { defence = std::move(found); });
    std::vector<parameter::user::BattleLog> logs;
    PvpBattleLog::create()->getList(true, [&](auto&& found) { logs = found; });
    settle();
    EXPECT_EQ(arena.weeklyRewards.size(), 6u);
    EXPECT_TRUE(arena.getCurrentRankedUser(opponent));
    EXPECT_TRUE(defence[0] && defence[0]->master);
    ASSERT_EQ(logs.size(), 1u);
    // The details are written into the entry given by pointer, so logs must not change until
    // settle() is through. It has one entry because there has been one fight so far.
    PvpBattleLog::create()->getDetail(&logs[0], true, [] {});
    settle();
    EXPECT_TRUE(logs[0].detailLoaded && logs[0].userInfo.deck[0]);

    // Rivals.
    const VariantMap rivals = ask<PvpFight>([&](auto& start) { start.fightRival(party(), 1); });
    result = win(1);
    // As in a quest, the drops are known from the start of the fight, but here they are read from
    // the raw answer. The 1 given to win() is the rival named in fightRival().
    result.reward = sum(rivals.at("drl").asVector());
    const VariantMap beaten = ask<PvpRivalResult>([&](auto& end) { end.request(result); });
    EXPECT_TRUE(beaten.has("lastWinDatetime"));

    // The championship.
    EXPECT_TRUE(ask<PvpEventTop>([](auto& top) { top.request(CHAMPIONSHIP, true); }).at("decks").asVector().empty());
    const auto members = party();
    // Each deck has four places, and nullptr leaves one empty: the first deck fills its places 1
    // and 3, the second its places 1 and 2. The start of the battle below names the same
    // characters without the gaps, and the result has one round for each deck.
    ask<PvpEventDeckUpdate>([&](auto& update) {
        update.request(CHAMPIONSHIP, {{{members[0], nullptr, members[1], nullptr}, {members[2], members[3], nullptr, nullptr}}});
    });
    EXPECT_EQ(ask<PvpEventTop>([](auto& top) { top.request(CHAMPIONSHIP, false); }).at("decks").asVector().size(), 2u);
    const int64_t rival = ask<PvpEventBattleMatching>([](auto& match) { match.request(CHAMPIONSHIP, false); }).at("eui").asLong();
    ask<PvpEventBattleStart>([&](auto& start) {
        start.request(CHAMPIONSHIP, rival, false, {{{members[0], members[1]}, {members[2], members[3]}}});
    });
    result = win(rival);
    result.rounds = {{BattleResultType::WIN}, {BattleResultType::DRAW}};
    ask<PvpEventBattleFinish>([&](auto& end) { end.request(CHAMPIONSHIP, result, result.type); });
    EXPECT_FALSE(ask<PvpEventRankTopGet>().at("prl").asVector().empty());
    ask<PvpEventRankNearGet>();
    const VariantMap fights = ask<PvpEventBattleLogList>([](auto& list) { list.request(CHAMPIONSHIP, true); });
    const int fightId = fights.at("all").asVector().at(0).asMap().at("ii").asInt();
    EXPECT_EQ(
        ask<PvpEventBattleLogDetail>([&](auto& get) { get.request(CHAMPIONSHIP, fightId, true); }).at("perr").asVector().size(),
        2u);
    ask<PvpEventBoxGacha>([](auto& box) { box.requestTop(); });
    ask<PvpEventBoxGacha>([](auto& box) { box.requestRewardInfo(); });
    EXPECT_EQ(ask<PvpEventBoxGacha>([](auto& box) { box.requestDraw(3); }).at("rl").asVector().size(), 3u);

    // The next week has begun, and he fights on before he comes home.
    EXPECT_FALSE(ask<HomeVisit>().has("pvpReward"));
    server.order("forward 604800");
    const int64_t next = ask<PvpMatching>().at("eui").asLong();
    ask<PvpFight>([&](auto& start) { start.fight(deck, next); });
    result = win(next);
    ask<PvpResult>([&](auto& end) { end.request(result); });
    EXPECT_TRUE(ask<HomeVisit>().has("pvpReward"));
    EXPECT_FALSE(ask<HomeVisit>().has("pvpReward"));
}

TEST_F(PlayByRequests, ANewDayForgetsTheClearsOfTheLast) {
    // The clear is counted on the player by a call of its own after the quest, as a screen would
    // do it. That the count is still 2 after the download in expectInStep() shows that the server
    // counts alike.
    const auto clear = [this] {
        const auto* const stage = rules().findQuestStage(LIMITED_AREA, parameter::DifficultyType::NORMAL, 1);
        playQuest(stage);
        player().clearQuestStage(stage, 30);
    };
    const auto clears = [] { return player().getNumberOfQuestAreaClearCount(LIMITED_AREA); };
    clear();
    clear();
    EXPECT_EQ(clears(), 2);
    expectInStep();
    EXPECT_EQ(clears(), 2);

    server.order("forward 86400");
    DateGet::create()->request();
    settle();
    // The new date alone sets the count back, before any download.
    EXPECT_EQ(clears(), 0);
    EXPECT_TRUE(DataDownload::s_isDue) << "other events may have begun";
    clear();
    expectInStep();
    // One and not three: the server has forgotten the two clears of the day before as well.
    EXPECT_EQ(clears(), 1);
}

TEST_F(PlayByRequests, ARunMakesAFighter) {
    ProduceSupportGet::Characters supporters;
    ProduceSupportGet::create()->request([&](auto found) { supporters = std::move(found); });
    settle();
    ASSERT_FALSE(supporters.empty());
    const parameter::user::ProduceCharacter* const main = player().getProduceLeader();
    const VariantMap begun = ask<ProduceStart>([&](auto& start) { start.request(1, main, {supporters.front().get()}, 0); });
    player().setUserState(begun.at("us").asMap(), false);

    // The state of the run is put together by hand, as no scene plays it. The member only points
    // to the supporter, so supporters has to outlive the run's end below.
    auto& run = *parameter::Produce::getInstance();
    run.getProduceProgressData()->produceId = 1;
    auto member = std::make_unique<parameter::user::AcquaintanceCharacter>();
    member->eventCharacterFlg = true;
    member->character = supporters.front().get();
    run.getProduceCharacterData()->_memberCharacterList.push_back(std::move(member));
    BattleCharacter fighter(main->master, 30);
    fighter.produce = rules().findProduceByProduceId(1);
    fighter.name = "Talvek";
    // Taken before the run is completed. The finished fighter reaches the player with the
    // download, so one more is expected only after that.
    const size_t count = player().battleCharacters.size();
    const VariantMap answer = ask<ProduceComplete>([&](auto& end) { end.request(&fighter); });
    EXPECT_GT(answer.at("rank").asInt(), 0);
    bool isDone = false;
    download([&] { isDone = true; });
    ASSERT_TRUE(runUntil([&] { return isDone; }));
    ASSERT_EQ(player().battleCharacters.size(), count + 1);
    const BattleCharacter* const made = player().findBattleCharacterById(answer.at("userBattleCharacterId").asLong());
    ASSERT_TRUE(made);
    EXPECT_EQ(made->name, "Talvek");
    EXPECT_EQ(made->rank, answer.at("rank").asInt());
    EXPECT_EQ(made->produceDeck.size(), 1u);

    const auto startAnother = [&] {
        // Asks for the leader again, as main was fetched before the download.
        const auto send = [](auto& start) { start.request(1, player().getProduceLeader(), {}, 0); };
        return ask<ProduceStart>(send).at("psct").asInt();
    };
    // The run started here is left unfinished, so the next start must report the same count: if it
    // is 2 now, then 2 again and not 3.
    const int runsToday = startAnother();
    // As after a lost answer: the run that is called off no longer counts.
    EXPECT_EQ(startAnother(), runsToday);
    EXPECT_TRUE(ask<ProduceGiveUp>([](auto& end) { end.request(100); }).has("experiencePointReward"));
    int bestRank = 0;
    ProduceAchieveRewardInfoGet::create()->request(1, [&](int rank, const auto&) { bestRank = rank; });
    settle();
    EXPECT_EQ(bestRank, made->rank);
}

TEST_F(PlayByRequests, TheShopTheGachaAndComics) {
    std::list<std::unique_ptr<ShopInfoResponse>> shop;
    const auto look = [&] {
        // Each look() replaces the list and destroys its former entries, so a pointer from find()
        // must not be kept across it.
        ShopInfo::create()->request([&](auto&&, auto&& found) { shop = std::move(found); });
        settle();
    };
    const auto find = [&](int goodsId) {
        for (const auto& item : shop)
            if (item->goods->goodsId == goodsId) return item.get();
        return static_cast<ShopInfoResponse*>(nullptr);
    };
    look();
    constexpr int DAILY_TICKET = 101, COINS = 301;
    ASSERT_TRUE(find(DAILY_TICKET) && !find(DAILY_TICKET)->purchase);
    const int64_t gems = player().freeGem + player().paidGem;
    for (const int goodsId : {DAILY_TICKET, COINS}) {
        ShopPurchase::create()->request(goodsId, nullptr);
        settle();
    }
    EXPECT_LT(player().freeGem + player().paidGem, gems);
    look();
    EXPECT_EQ(find(DAILY_TICKET)->purchase->count, 1);

    constexpr int INCENSE = 303, DAILY_SET = 204, STEP_BONUS = 1;
    // This purchase takes effect through a gift. It has to be opened before the visit home, whose
    // answer must then list one booster.
    ShopPurchase::create()->request(INCENSE, nullptr);
    settle();
    openGifts();
    EXPECT_EQ(ask<HomeVisit>().at("iuserBoosters").asVector().size(), 1u);
    int order = 0;
    for (const char* package : {"start", "step"}) {
        // The closing quote and brace follow the package's name, so the receipt is a JSON object
        // with a productId that ends in start the first time and in step the second. The order
        // numbers differ as well, which keeps the two purchases apart.
        const std::string receipt = R"({"productId": "com.talvek.game.package.)" + std::string(package) + "\"}";
        ask<Purchase>([&](auto& purchase) { purchase.verifyAndroidReceipt("order " + std::to_string(++order), receipt, ""); });
    }
    look();
    EXPECT_EQ(find(DAILY_SET)->goods->remainingCount, 29);
    EXPECT_TRUE(player().findStepBonus(STEP_BONUS));

    const VariantMap offer = ask<Gacha>([](auto& gacha) { gacha.topInfo(); }).at("rgl").asVector().at(0).asMap();
    int button = 0;
    // Looks for the button with a dc of 10, as the draw below is expected to give ten results.
    // Without such a button, 0 would be sent.
    for (const VariantValue& each : offer.at("bl").asVector())
        if (each.asMap().at("dc").asInt() == 10) button = each.asMap().at("bdi").asInt();
    const VariantMap drawn =
        ask<Gacha>([&](auto& gacha) { gacha.drawRareGacha(offer.at("rgi").asInt(), offer.at("ii").asInt(), button); });
    EXPECT_EQ(drawn.at("rl").asVector().size(), 10u);
    player().setUserMoney(drawn.at("um").asMap());
    openGifts();
    const int ticket = rules().getOtherGachas().back().priceItemId;
    ASSERT_GT(player().getItemCount(ticket), 0);
    EXPECT_EQ(ask<Gacha>([&](auto& gacha) { gacha.drawOtherGacha(ticket, 1); }).at("rl").asVector().size(), 1u);

    int64_t reward = 0;
    Comic::create()->request(101, [&](int64_t groupId) { reward = groupId; });
    std::string header;
    ComicTop::create()->request([&](const ComicTop::ComicTopResponse& top) { header = top.headerImagePath; });
    settle();
    EXPECT_GT(reward, 0);
    EXPECT_FALSE(header.empty());

    // A theme event.
    const auto areas = rules().findQuestAreasByEventId(THEME_EVENT);
    for (int i = 0; i < 5; ++i) playQuest(rules().findQuestStagePtrList(areas.at(0)->questAreaId).at(0));
    const auto* const goal = rules().getThemeEventRewardPtrList(THEME_EVENT).at(0);
    // Claimed before the event's top is asked for, because that answer must already have it among
    // the received rewards.
    ask<EventThemeRewardGet>([&](auto& get) { get.request(goal); });
    int read = 0;
    EventThemeStoryRelease::create()->requestPrologue(THEME_EVENT, Item::STRENGTH_BALL_ID, [&] { ++read; });
    settle();
    EXPECT_EQ(read, 1);
    const VariantMap top = ask<EventThemeTop>([](auto& get) { get.request(THEME_EVENT); });
    // Five wins reach the goal, and the party's bonus comes on top.
    float bonus = 0;
    // party() gives the characters that playQuest() sent into the five fights. With a goal of 100
    // points and bonuses of 0.2 in all, 120 points are expected. The tolerance of 0.5 allows for
    // the total being a whole number.
    for (const BattleCharacter* member : party()) bonus += member->findEventBonusValueByEventId(THEME_EVENT);
    EXPECT_GT(bonus, 0);
    EXPECT_NEAR(top.at("totalPoint").asInt(), goal->conditionPoint * (1 + bonus), 0.5);
    EXPECT_EQ(top.at("receivedRewards").asVector().at(0).asInt(), goal->displayId);
}

TEST_F(PlayByRequests, OtherPlayersAndGuilds) {
    std::vector<parameter::user::FollowUser> others;
    GetFollowRecommend::create()->request([&](auto& found) { others = found; });
    settle();
    // Two are needed: the first is followed and released again, the second is invited to the
    // guild.
    ASSERT_GT(others.size(), 1u);
    AddFollow::create()->request(others[0].userId, nullptr);
    settle();
    ASSERT_EQ(player().followUsers.size(), 1u);
    EXPECT_TRUE(player().followUsers[0].leaderBattleCharacter);
    GetFollowList::create()->request(nullptr);
    int follows = 0;
    FollowFollowerCountGet::create()->request([&](int count, int) { follows = count; });
    settle();
    EXPECT_EQ(follows, 1);
    ASSERT_TRUE(player().findFollowUser(others[0].userId));
    EXPECT_EQ(player().followUsers[0].name, others[0].name);
    EXPECT_EQ(ask<GetFollowInfo>().at("fil").asVector().size(), 1u);
    ask<GetFollower>([](auto& get) { get.request(0); });
    ReleaseFollow::create()->request(others[0].userId, [&] { player().deleteFollowUser(others[0].userId); });
    settle();
    EXPECT_TRUE(player().followUsers.empty());

    parameter::GuildConfig config;
    config.guildName = "Talvek";
    config.policies = {{1, 2}};
    const int64_t guild = ask<Guild>([&](auto& request) { request.build(config); }).at("guildId").asLong();
    player().setGuildId(guild);
    // Changed only after the guild was built, so that the text read back from top() below must
    // have come through setConfig().
    config.introduction = "Hello";
    const int64_t friendId = others[1].userId, fighterId = party()[0]->userBattleCharacterId;
    // Sent one by one in this order, and the order matters: the invitation goes out before it is
    // listed and cancelled, and both chat messages are sent before they are counted below. The
    // entries hold the test's locals by reference. ask() checks each for an answer without a
    // popup.
    const std::function<void(Guild&)> REQUESTS[] = {
        [&](Guild& request) { request.setConfig(guild, config); },
        [&](Guild& request) { request.inviteSend(guild, friendId, "Come"); },
        [&](Guild& request) { request.inviteSendList(guild); },
        [&](Guild& request) { request.inviteRecommendList(); },
        [&](Guild& request) { request.inviteCancel(guild, friendId); },
        [&](Guild& request) { request.requestReceiveList(guild); },
        [&](Guild& request) { request.requestSendList(); },
        [&](Guild& request) { request.chatSend(guild, "Hello"); },
        [&](Guild& request) { request.chatSendBattleCharacter(guild, fighterId); },
        [&](Guild& request) { request.log(guild, 0); },
        [&](Guild& request) { request.memberList(guild); },
        [&](Guild& request) { request.listByID(guild); },
        [&](Guild& request) { request.listByName("Tal"); },
        [&](Guild& request) { request.listByRecommend(); },
        [&](Guild& request) { request.listByFriend(); },
        [&](Guild& request) { request.listByInvite(); },
        [&](Guild& request) { request.tutorialFinish(); },
    };
    for (const auto& request : REQUESTS) ask<Guild>(request);
    const VariantMap top = ask<Guild>([&](Guild& request) { request.top(guild); });
    EXPECT_EQ(top.at("guildBasicInfo").asMap().at("i").asString(), "Hello");
    EXPECT_EQ(ask<Guild>([&](Guild& request) { request.chatList(guild, 0, false); }).at("chatMessages").asVector().size(), 2u);
    // With 0 as the time of the last reading, both messages sent above are unread: the one with
    // text and the one with a character.
    const VariantMap news = ask<Guild>([](Guild& request) {
        request.noticeInfos({{"bbsLastReadTime", 0}, {"memberListLastReadTime", 0}});
    });
    EXPECT_EQ(news.at("unreadBbsMessageCount").asInt(), 2);
    // Finds the guild by the policies it was built with, and so has to come before its
    // dissolution.
    EXPECT_EQ(ask<Guild>([](Guild& request) { request.listByPolicy({{1, 2}}); }).at("guildList").asVector().size(), 1u);
    ask<Guild>([&](Guild& request) { request.dissolution(guild); });
    player().clearGuildData();
}

TEST_F(PlayByRequests, CharactersAndRunes) {
    BattleCharacter* const fighter = party()[0];
    ask<BattleCharacterNameChange>([&](auto& change) { change.request("Ruz", fighter->userBattleCharacterId); });
    const auto rune = player().runes[0];
    Rune::create()->equipAndRelease(fighter->userBattleCharacterId, {{rune->positionNo, rune->userRuneId, true}}, nullptr);
    settle();
    const VariantMap enhanced = ask<Rune>([&](auto& enhance) { enhance.enhance(rune->userRuneId); });
    EXPECT_TRUE(enhanced.at("successFlag").asBool());
    // This is a total and is therefore assigned, while the coins from the sales below are gains
    // and are added. The rune is released before it goes on sale, as the fighter still wears it.
    player().coin = enhanced.at("totalCoin").asLong();
    Rune::create()->equipAndRelease(fighter->userBattleCharacterId, {{rune->positionNo, rune->userRuneId, false}}, nullptr);
    Rune::create()->sale({rune->userRuneId}, [&](int coin) { player().updatePrice(PriceType::COIN, coin); });
    settle();
    player().removeRune(rune->userRuneId);
    // The fourth is sold and not the first, whose new name is checked at the end, when the
    // download has brought what the server kept.
    const int64_t soldId = party()[3]->userBattleCharacterId;
    const VariantMap sold = ask<SellBattleCharacter>([&](auto& sell) { sell.request({soldId}); });
    player().updatePrice(PriceType::COIN, sold.at("price").asInt());
    player().removeBattleCharacterById(soldId);
    expectInStep();
    EXPECT_EQ(party()[0]->name, "Ruz");
}

TEST_F(PlayByRequests, TheTutorialGivesWhatItTeachesWith) {
    // The player of the fixture's server has characters already, so a second server is started and
    // the client turned to it. It has to live until the end of the test, as the requests below go
    // there. The player registers anew and must begin without any character, or the lessons would
    // not show what they give.
    const SampleServer beginning({"--seed", "1"});
    Api::getInstance()->setHttpURL(beginning.url("/http/"));
    player().setAuthId(0, "", "");
    const auto flow = StartupFlow::create();
    bool isIn = false;
    flow->registerUser([&] { flow->authorize([&] { download([&] { isIn = true; }); }); });
    ASSERT_TRUE(runUntil([&] { return isIn; }));
    ASSERT_TRUE(player().produceCharacters.empty());

    int leaderId = 0;
    // The results only name the characters, and the callback puts them on the player. The leader
    // has to be one of the seven, as the lessons on level and evolution work with him.
    TutorialGacha::create()->request([&](const TutorialGacha::Results& results, int id) {
        leaderId = id;
        EXPECT_EQ(results.size(), 7u);
        for (const auto& result : results)
            player().addProduceCharacter(parameter::user::ProduceCharacter::create(result->characterId));
    });
    settle();
    ASSERT_TRUE(player().findProduceCharacter(leaderId));
    ask<TutorialUpdate>([](auto& update) { update.request(5); });

    TutorialProduce::create()->request(nullptr);
    settle();
    EXPECT_EQ(ask<CharacterLevelUp>([&](auto& raise) { raise.request(leaderId, 1, 0, 1); }).at("afterLevel").asInt(), 2);
    // Set by hand, as no scene moves the tutorial on. After the evolution the status kept for the
    // player must be the same 3, looked up by the user id that came with the new registration.
    TutorialManager::getInstance()->_produceLevelUpTutorialState = 3;
    ask<CharacterEvolution>([&](auto& evolve) { evolve.request(leaderId, 0, 0, 0); });
    EXPECT_EQ(player().getUserTutorial(player().auth.userId)->produceCharacterTutorialStatusType, 3);
    ask<ExchangeEvolutionItem>([](auto& exchange) { exchange.request({{1060002, 1}}); });

    TutorialRune::CallbackData runes;
    TutorialRune::create()->request([&](TutorialRune::CallbackData&& data) { runes = std::move(data); });
    settle();
    ASSERT_EQ(runes.runes.size(), 2u);
    EXPECT_TRUE(runes.runes[0]->master);
    EXPECT_GT(runes.coin, 0);
    ask<TutorialSkip>();
}
