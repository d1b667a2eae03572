/*
 * Opens the detail scene for a raised character from one of three sources: the player's own data,
 * the server, or a preview built from a master record. All of them go through pushWithoutChat,
 * which turns the chat off.
 */
#include "app/scene/ProduceCharacterDetail.h"

#include "app/api/user/ApiUser.h"
#include "app/parameter/master/Data.h"
#include "app/parameter/user/Data.h"
#include "app/scene/SceneManager.h"
#include "lib/Assert.h"

namespace talvek::scene {

using parameter::user::ProduceCharacter;

namespace {

// With a null owner the record is borrowed and must outlive its use by the scene; otherwise the
// argument shares it.
void pushWithoutChat(const ProduceCharacter* character, std::shared_ptr<ProduceCharacter> owner) {
    auto* const argument = createArgument<ProduceCharacterDetailArgument>();
    argument->produceCharacter = character;
    argument->sharedProduceCharacter = std::move(owner);
    argument->isChatAllowed = false;
    Manager::getInstance()->pushScene("ProduceCharacterDetail", argument);
}

}  // namespace

void ProduceCharacterDetail::pushScene(int characterId, int64_t userId) {
    const auto& player = *parameter::user::Data::getInstance();
    if (userId != player.auth.userId) {
        api::User::create()->getProduceCharacterDetail(
            userId, characterId,
            [](const std::shared_ptr<ProduceCharacter>& character) { pushWithoutChat(character.get(), character); });
    } else if (const ProduceCharacter* const own = player.findProduceCharacter(characterId)) {
        // If the player doesn't have the character, nothing opens.
        pushWithoutChat(own, nullptr);
    }
}

void ProduceCharacterDetail::pushScene(const parameter::master::Character* character) {
    if (!ASSERTED(character)) return;
    const auto preview = std::make_shared<ProduceCharacter>();
    preview->master = character;
    preview->rarityType = character->rarityType;
    preview->level = 1;
    // Nobody else holds the preview, so the argument's share keeps it alive once this function
    // returns.
    pushWithoutChat(preview.get(), preview);
}

}  // namespace talvek::scene
