#include "app/api/talk/ApiEvaluation.h"

namespace talvek::api {

namespace {

Evaluation::Post readPost(const VariantMap& map) {
    Evaluation::Post post;
    post.id = map.at("ii").asLong();
    post.userId = map.at("ui").asLong();
    post.userName = map.at("un").asString();
    post.userLevel = map.at("ul").asInt();
    post.likeCount = map.at("lc").asInt();
    post.comment = map.at("com").asString();
    post.userBattleCharacterId = map.at("ubci").asLong();
    post.battleCharacterName = map.at("ubcn").asString();
    post.battleCharacterRank = map.at("ubcr").asInt();
    post.produceLevel = map.at("l").asInt();
    post.produceAwakenCount = map.at("ac").asInt();
    post.produceRarity = map.at("rt").asInt();
    return post;
}

}  // namespace

bool Evaluation::init(int characterId, Side side) {
    _characterId = characterId;
    _side = side;
    return ApiHttp::init();
}

void Evaluation::list(Sort sort, const std::function<void(std::vector<Post>)>& onList) {
    onAnswer({}, [onList](const VariantMap& answer) {
        std::vector<Post> posts;
        for (const VariantValue& entry : answer.at("el").asVector()) posts.push_back(readPost(entry.asMap()));
        call(onList, std::move(posts));
    });
    send("list/get", VariantMap{{"evaluationSortType", int(sort)}});
}

void Evaluation::write(const std::string& comment, int64_t userBattleCharacterId, const std::function<void(int64_t)>& onWritten) {
    onAnswer({"internalId"}, [onWritten](const VariantMap& answer) { call(onWritten, answer.at("internalId").asLong()); });
    VariantMap params{{"comment", comment}};
    if (_side == BATTLE) {
        params["publishFlag"] = userBattleCharacterId != 0;
        if (userBattleCharacterId != 0) params["userBattleCharacterId"] = userBattleCharacterId;
    }
    send("write", std::move(params));
}

void Evaluation::remove(int64_t id, const std::function<void()>& onRemoved) {
    onAnswer({}, [onRemoved](const VariantMap&) { call(onRemoved); });
    send("delete", VariantMap{{"internalId", id}});
}

void Evaluation::send(const std::string& action, VariantMap params) {
    params["characterType"] = int(_side);
    params["characterId"] = _characterId;
    ask(("character/evaluation/" + action).c_str(), std::move(params));
}

}  // namespace talvek::api
