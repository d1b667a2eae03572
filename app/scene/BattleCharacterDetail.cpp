/*
 * Opens the detail scene for a fighter given by its id and its owner's. The player's own fighter
 * is looked up in the local data and shown at once, while another player's is requested and the
 * scene is pushed only when the answer arrives.
 */
#include "app/scene/BattleCharacterDetail.h"

#include "app/api/user/ApiUser.h"
#include "app/parameter/user/Data.h"
#include "app/parts/AlertMessage.h"
#include "app/parts/Loading.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/SceneManager.h"
#include "engine/base/Text.h"
#include "engine/scene/Engine.h"
#include "lib/Localized.h"

namespace talvek::scene {

using parameter::user::BattleCharacter;

void BattleCharacterDetail::pushScene(int64_t userBattleCharacterId, int64_t userId) {
    const char* const word = localized(Localized::BATTLE_CHARACTER);
    // Id 0 stands for no fighter and ends here, before a lookup or a request is made.
    if (userBattleCharacterId == 0)
        return parts::AlertMessage::show(Vec2(Engine::getInstance()->windowSize()) / 2, format("%s을 확인할 수 없습니다", word));
    const auto& player = *parameter::user::Data::getInstance();
    if (userId == player.auth.userId) {
        auto* const argument = createArgument<Argument>();
        // A borrowed record: the argument doesn't own it, and null means the player has no such
        // fighter.
        argument->battleCharacter = player.findBattleCharacterById(userBattleCharacterId);
        if (argument->battleCharacter)
            Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
        else
            parts::PopupUtil::showTextPopup(localized(Localized::CONFIRM), format("이미 삭제된 %s입니다.", word));
        return;
    }
    parts::Loading::show();
    api::User* const request = api::User::create();
    // Failure and success each take the loading display away, or it would stay after the request.
    request->_onFailure = [](const std::string&, VariantValue&, int) { parts::Loading::remove(); };
    request->getBattleCharacterDetail(userId, userBattleCharacterId, [](const std::shared_ptr<BattleCharacter>& fighter) {
        parts::Loading::remove();
        auto* const argument = createArgument<Argument>();
        argument->battleCharacter = fighter.get();
        // Shares ownership, so the record behind the bare pointer lives on after this callback
        // returns.
        argument->sharedBattleCharacter = fighter;
        argument->isViewOnly = true;
        Manager::getInstance()->pushScene("BattleCharacterDetail", argument);
    });
}

}  // namespace talvek::scene
