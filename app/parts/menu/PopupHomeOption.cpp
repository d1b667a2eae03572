/*
 * Builds the options popup from rows of numbered buttons and turns each tap into a changed
 * setting. init reads the current values from their owners, such as the audio, the player and the
 * key-value stores, and bindRow shows each as the one disabled button of its row. A tap first
 * redraws its row and then calls the row's callback, which writes the value back; graphics, boss
 * animation and notifications also answer with a text popup. Only the notification row is kept in
 * a member, because its choice can be refused after the row has been redrawn.
 */
#include "app/parts/menu/PopupHomeOption.h"

#include "app/AppData.h"
#include "app/api/user/ApiUser.h"
#include "app/parameter/EnergyHelper.h"
#include "app/parameter/Stores.h"
#include "app/parameter/user/Data.h"
#include "app/parts/popup/base/PopupUtil.h"
#include "app/scene/Arguments.h"
#include "app/scene/SceneManager.h"
#include "app/scene/title/Title.h"
#include "engine/draw/Sprite.h"
#include "engine/widget/Control.h"
#include "lib/Audio.h"
#include "lib/Localized.h"
#include "lib/adware/AdwareManager.h"
#include "lib/platform/Device.h"
#include "lib/platform/Notification.h"
#include "lib/platform/Platform.h"

namespace talvek::parts {

namespace {

constexpr auto KEY_CONFIRM_ENEMY = "KEY_PRODUCE_CONFIRM_ENEMY_POPUP_FLAG";
constexpr auto KEY_NOTIFICATION = "Notification::ENABLED";
// The step that stands for full volume. bindVolume divides the maximum by it, so a maximum of 1
// gives steps of 0.2.
constexpr int LOUDEST = 5;

std::string caption(const std::string& name) { return "2d/common/09_text/btn/option_text_btn_" + name + ".png"; }

// Step 0 has captions of its own, the others are numbered: step 3 ends in "g_3" while unselected
// and in "p_3" once chosen.
std::string selectNumTextImagePath(bool unselected, int step) {
    if (step == 0) return caption(unselected ? "g_off_s" : "n_off_s");
    return caption((unselected ? "g_" : "p_") + std::to_string(step));
}

std::string selectGraphicTextImagePath(bool unselected, int value) {
    return caption(std::string(unselected ? "g_" : "p_") + (value == 1 ? "normal" : "simple"));
}

std::string selectNotifyTextImagePath(bool unselected, int value) {
    if (value == 1) return caption(unselected ? "g_on" : "p_on");
    return caption(unselected ? "g_off" : "n_off");
}

void tell(const std::string& text) { PopupUtil::showTextPopup(localized(Localized::CONFIRM), text); }

// Takes both the player's switch, which counts as on until it is first stored, and the device's
// permission. The row therefore starts at OFF when the device blocks notifications, whatever the
// switch says.
bool isNotificationOn() { return AppData::getKVS()->getBoolForKey(KEY_NOTIFICATION, true) && Notification::isDeviceEnabled(); }

}  // namespace

bool PopupHomeOption::init(eMode mode) {
    // Both layouts run through the same bindings. A row that one of them lacks ends up without
    // buttons and does nothing.
    const char* const file =
        mode == HOME ? "ccbi/parts/popup/PopupHomeOption.ccbi" : "ccbi/parts/popup/PopupHomeOptionProduce.ccbi";
    if (!PopupFrame::init(PopupType::Wide, ButtonNum::One, file)) return false;
    setTitle("옵션");
    setButton(ButtonType::Center, ButtonSprite::Close);
    setButtonColor(ButtonType::Center, ButtonColor::Negative);

    Audio* const audio = Audio::getInstance();
    const auto tap = Control::TouchUpInside;
    bindVolume(
        "_bgm", audio->getBgmVolume(), Audio::BGM_VOLUME_MAX, [audio](float volume) { audio->setBgmVolume(volume); }, tap);
    // The button's own sound is the first to be heard at the new volume.
    bindVolume(
        "_se", audio->getSeVolume(), Audio::SE_VOLUME_MAX, [audio](float volume) { audio->setSeVolume(volume); },
        Control::TouchDown);
    bindVolume(
        "_voice", audio->getVoiceVolume(), Audio::VOICE_VOLUME_MAX, [audio](float volume) { audio->setVoiceVolume(volume); },
        tap);
    // Value 0 is the simple display and 1 the normal one, so the economy flag is inverted here and
    // again in chooseGraphics. The two must stay in step.
    bindRow(
        "_graphic", selectGraphicTextImagePath, appData().isEconomyGraphics() ? 0 : 1,
        [this](int value) { chooseGraphics(value); }, tap);
    // The bool serves as the row's value, false for button 0 and true for button 1. The row is
    // kept so that refuseNotification can put it back to OFF.
    _notificationRow = bindRow(
        "_notify", selectNotifyTextImagePath, isNotificationOn(), [this](int value) { chooseNotification(value); }, tap);
    bindRow(
        "_bossAnim", selectNotifyTextImagePath, player().bossAnimEnabled, [this](int value) { chooseBossAnimation(value); }, tap);
    // This button is optional in the layout, so its handler is set only where the member exists.
    if (content()->getVariable("_cacheClear")) setHandler("_cacheClear", [this] { askToClearCache(); });
    bindInfo("_graphicInfo", "그래픽 해상도를 낮추면\n배터리 소모가\n줄어듭니다.");
    if (mode == HOME) {
        bindInfo("_bossInfo", "연출을 OFF로 하면\n「황천」의 보스 등장 연출을\n스킵할 수 있습니다.");
        return true;
    }
    // 0 shows the popup, 1 doesn't.
    bindRow(
        "_enemy", nullptr, AppData::getUserKVS()->getBoolForKey(KEY_CONFIRM_ENEMY, true) ? 0 : 1,
        [](int value) { AppData::getUserKVS()->setBoolForKey(KEY_CONFIRM_ENEMY, value == 0); }, tap);
    bindInfo("_enemyInfo", "배틀 난이도 선택 시\n확인 팝업을 표시하지\n않을 수 있습니다.");
    return true;
}

// --- Rows.

void PopupHomeOption::Row::show(int value) const {
    // Disabling the chosen button keeps it from being tapped again. With value 1 in a row of
    // three, buttons 0 and 2 stay enabled; a value beyond the row leaves them all enabled.
    for (int i = 0; i < int(buttons.size()); ++i) {
        buttons[i]->setEnabled(i != value);
        if (captions[i]) captions[i]->setTexture(captionPath(i != value, i));
    }
}

PopupHomeOption::Row PopupHomeOption::bindRow(const std::string& name, CaptionPath captionPath, int value,
                                              const std::function<void(int value)>& onChosen, int event) {
    Row row;
    row.captionPath = captionPath;
    // Members are looked up as "_bgm0", "_bgm1" and so on until one is missing. The numbers in a
    // layout must have no gap, or the row ends there.
    while (auto* const button = content()->getVariableAs<Control*>((name + std::to_string(row.buttons.size())).c_str())) {
        const std::string caption = name + "TextSprite" + std::to_string(row.buttons.size());
        // A null is pushed as well, so that captions and buttons share their indexes. Without a
        // captionPath all captions are null, and show never calls the null function pointer.
        row.captions.push_back(captionPath ? content()->getVariableAs<Sprite*>(caption.c_str()) : nullptr);
        row.buttons.push_back(button);
    }
    row.show(value);
    for (int i = 0; i < int(row.buttons.size()); ++i) {
        // The row is captured by value because the local one ends with this method; its copies
        // still point to the same buttons. show runs before onChosen so that the callback has the
        // last word on what is displayed, which refuseNotification relies on.
        const auto choose = [row, i, onChosen](Control*, Control::EventType) {
            row.show(i);
            onChosen(i);
        };
        listener()->add(row.buttons[i], choose, event);
    }
    return row;
}

void PopupHomeOption::bindVolume(const std::string& name, float volume, float maximum,
                                 std::function<void(float volume)> setVolume, int event) {
    const float step = maximum / LOUDEST;
    // Between two steps the quieter one is shown; a step itself may be a rounding away.
    constexpr float ROUNDING = 0.001f;
    // With a maximum of 1, a volume of 0.5 gives 2.501 and shows button 2, while 0.6 shows button
    // 3 even if the division ends slightly below 3. The way back multiplies by the step: button 3
    // sets 0.6.
    bindRow(
        name, selectNumTextImagePath, int(volume / step + ROUNDING),
        [step, setVolume = std::move(setVolume)](int value) { setVolume(float(value) * step); }, event);
}

void PopupHomeOption::bindInfo(const char* member, const char* text) {
    // Only the pointer is captured, so the text has to outlive the popup. String literals do.
    setHandler(member, [text] { tell(text); });
}

// --- Settings.

void PopupHomeOption::chooseGraphics(int value) {
    appData().setEconomyGraphics(value == 0);
    tell(value == 1 ? "통상표시에 설정했습니다." : "간이표시에 설정했습니다.");
}

void PopupHomeOption::chooseBossAnimation(int value) {
    player().enabledBossAnim(value == 1);
    tell(value == 1 ? "보스 등장 연출의 재생을\nON으로 설정했습니다." : "보스 등장 연출의 재생을\nOFF로 설정했습니다.");
}

// Switching on is refused while the device blocks notifications, and then nothing is stored or
// sent. Switching off needs no permission and skips that check.
void PopupHomeOption::chooseNotification(int value) {
    const bool isOn = value == 1;
    if (isOn && !Notification::isDeviceEnabled()) return refuseNotification();
    Notification::enabled(isOn);
    parameter::EnergyHelper::setFirstEnergyLocalNotification();
    AdwareManager::getInstance()->pushEnabled(isOn);
    tell(isOn ? "푸시 알림 기능을 ON으로 설정했습니다." : "푸시 알림 기능을 OFF로 설정했습니다.");
    api::User::create()->deviceUpdate();
}

// The tap has already drawn the row as ON, so it goes back to 0 first. No setting is changed here;
// the right button closes the popup and leads to the device's settings.
void PopupHomeOption::refuseNotification() {
    _notificationRow.show(0);
    auto* const popup = PopupFrame::create(PopupType::Small, ButtonNum::Two);
    popup->setTitle(localized(Localized::CONFIRM));
    popup->setDetailText("알림 설정이 변경되지 않았습니다.\n단말의 알림 설정을 확인해 주세요");
    popup->setButton(ButtonType::Left, ButtonSprite::Close);
    popup->setButton(ButtonType::Right, ButtonSprite::Change);
    popup->setButtonCallback(ButtonType::Right, [](PopupFrame* self) {
        self->close();
        Platform::getInstance()->device()->openSetting();
    });
    popup->open();
}

// Nothing is deleted here. Yes changes to the title scene with clearAll set in its argument, so
// the wish travels with the scene change.
void PopupHomeOption::askToClearCache() {
    constexpr float NOTE_SIZE = 12;
    auto* const popup = PopupFrame::create(PopupType::Small, ButtonNum::Two);
    popup->setTitle("캐시 클리어");
    popup->setDetailText("캐시를 삭제하시겠습니까?", Color4B::BLACK);
    popup->setSubText("※타이틀 화면으로 돌아갑니다.", Color4B::BLACK, NOTE_SIZE, 0);
    popup->setButton(ButtonType::Left, ButtonSprite::No);
    popup->setButton(ButtonType::Right, ButtonSprite::Yes);
    popup->setButtonCallback(ButtonType::Right, [](PopupFrame*) {
        auto* const argument = scene::createArgument<scene::Title::Argument>();
        argument->clearAll = true;
        scene::Manager::getInstance()->changeScene("Title", argument);
    });
    popup->open();
}

}  // namespace talvek::parts
