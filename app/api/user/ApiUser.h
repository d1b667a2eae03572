#pragma once

#include <functional>
#include <memory>
#include <string>

#include "lib/Api/ApiHttp.h"

namespace talvek::parameter::user {
class BattleCharacter;
class ProduceCharacter;
class Rune;
}  // namespace talvek::parameter::user

namespace talvek::api {

struct Owner;

// The player's account: its beginning, each session, and single records of any player. Where no callback is taken, the
// caller sets its own.
class User : public ApiHttp {
public:
    static User* create() { return make<User>(); }

    void registerUser();
    void auth(int64_t userId, const std::string& uuid, const std::string& signature);
    void registerName(const std::string& name);
    // Whether notifications may come. A failure tells the player nothing.
    void deviceUpdate();
    void debugUserChange();

    template <class Record>
    using Receiver = std::function<void(std::shared_ptr<Record>)>;
    void getBattleCharacterDetail(int64_t targetUserId, int64_t userBattleCharacterId,
                                  const Receiver<parameter::user::BattleCharacter>& callback);
    void getProduceCharacterDetail(int64_t targetUserId, int32_t characterId,
                                   const Receiver<parameter::user::ProduceCharacter>& callback);
    void getRuneDetail(int64_t targetUserId, int64_t userRuneId, const Receiver<parameter::user::Rune>& callback);

private:
    // Hands over the record that the answer has under the key. One that the tables lack fails the request.
    template <class Record>
    void receive(const char* key, std::unique_ptr<Record> (*convert)(const VariantMap&, Owner), int64_t ownerId,
                 const Receiver<Record>& callback);
};

class RegisterBirthday : public ApiHttp {
public:
    // Takes the birthday as the server keeps it.
    using Callback = std::function<void(int64_t birthday)>;

    static RegisterBirthday* create() { return make<RegisterBirthday>(); }
    void request(int year, int month, const Callback& callback);
    // As the player chose it: "1998년 7월". Another text sends nothing.
    void request(const std::string& text, const Callback& callback);
};

}  // namespace talvek::api
