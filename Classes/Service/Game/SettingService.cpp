#include "Service/Game/SettingService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"

void SettingService::applyQuality(bool isDiceRolling) {
    engine::setFrameInterval(1.f / static_cast<float>(game()->getFPS(isDiceRolling)));
}

void SettingService::switchQuality() {
    Quality& quality = player().quality;
    if (quality != Quality::HighForDice) quality = quality == Quality::Low ? Quality::High : Quality::Low;
    applyQuality();
}

void SettingService::setAutoDice(bool isOn) { player().is_auto_dice_mode = isOn; }
void SettingService::setAutoBattleDice(bool isOn) { player().is_auto_battle_dice_mode = isOn; }

bool SettingService::switchAutoStop() {
    bool& isOn = casino()->playerCasino.is_auto_stop_slot;
    return isOn = !isOn;
}

static std::string describeDevice(std::string text) {
    namespace device = NativeExt::CommonNativeBridge;
    for (const auto& [place, value] : {std::pair<std::string, std::string>{"{user_id}", game()->getSID()},
                                       {"{app_version}", device::getAppVersion()},
                                       {"{os_name}", "Android"},
                                       {"{os_version}", device::getOSVersion()},
                                       {"{model}", device::getDeviceName()}})
        text = PWUtils::StringUtil::replaceWord(text, place, value);
    return text;
}

std::string SettingService::getInquiryMailTitle() const {
    return describeDevice(game()->getWordParam().inquiry_mail_title);
}

std::string SettingService::getInquiryMailBody() {
    std::string body = describeDevice(game()->getWordParam().inquiry_mail_body);
    return PWUtils::StringUtil::replaceWord(body, "{cs_data_id}", std::exchange(_csDataId, ""));
}
