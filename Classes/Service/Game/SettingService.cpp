#include "Service/Game/SettingService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"

void SettingService::applyFrameRate(bool isDiceRolling) {
    engine::setFrameInterval(1.f / static_cast<float>(game()->getFPS(isDiceRolling)));
}

void SettingService::switchQuality() {
    switch (player().quality) {
    case Quality::Low: player().quality = Quality::High; break;
    case Quality::High: player().quality = Quality::Low; break;
    case Quality::HighForDice: break;  // 60 frames a second only while the dice roll; the settings do not offer this
    }
    applyFrameRate();
}

void SettingService::setAutoDice(bool isOn) { player().is_auto_dice_mode = isOn; }
void SettingService::setAutoBattleDice(bool isOn) { player().is_auto_battle_dice_mode = isOn; }

bool SettingService::switchAutoStop() {
    PlayerCasinoEntity& settings = casino()->playerCasino;
    settings.is_auto_stop_slot = !settings.is_auto_stop_slot;
    return settings.is_auto_stop_slot;
}

// For the player's mail to the support team, which has to know the phone.
static std::string fillInDevice(std::string text) {
    using PWUtils::StringUtil::replaceWord;
    namespace device = NativeExt::CommonNativeBridge;
    text = replaceWord(text, "{user_id}", game()->getSID());
    text = replaceWord(text, "{app_version}", device::getAppVersion());
    text = replaceWord(text, "{os_name}", "Android");
    text = replaceWord(text, "{os_version}", device::getOSVersion());
    return replaceWord(text, "{model}", device::getDeviceName());
}

std::string SettingService::getInquiryMailTitle() const {
    return fillInDevice(game()->getWordParam().inquiry_mail_title);
}

std::string SettingService::getInquiryMailBody() {
    const std::string csDataId = std::exchange(_csDataId, "");
    const std::string body = fillInDevice(game()->getWordParam().inquiry_mail_body);
    return PWUtils::StringUtil::replaceWord(body, "{cs_data_id}", csDataId);
}
