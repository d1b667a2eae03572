/*
 * Reports a comic as read and fetches the picture path for the comic top. Both requests register
 * their handler first and pass a single value of the answer on.
 */
#include "app/api/comic/ApiComic.h"

namespace talvek::api {

void Comic::request(int comicId, int characterGroupId, const Callback& onFinished) {
    onAnswer({"rewardGroupId"},
             [onFinished](const VariantMap& answer) { call(onFinished, answer.at("rewardGroupId").asLong()); });
    VariantMap params{{"comicId", comicId}};
    // 0 stands for no group, as the shorter overload passes it; the key is then left out.
    if (characterGroupId != 0) params["characterGroupId"] = characterGroupId;
    ApiHttp::request("comic/read/complete", std::move(params));
}

void ComicTop::request(const std::function<void(const ComicTopResponse&)>& onFinished) {
    onAnswer({}, [onFinished](const VariantMap& answer) {
        call(onFinished, ComicTopResponse{answer.at("headerImagePath").asString()});
    });
    ask("comic/top", VariantMap());
}

}  // namespace talvek::api
