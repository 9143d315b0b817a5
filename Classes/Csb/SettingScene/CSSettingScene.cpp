#include "Csb/SettingScene/CSSettingScene.h"
#include "Csb/Common/Game/CSSettingGroup.h"
#include "Csb/Common/Game/CSSwitchTandy.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Module/UI/ListSpace.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/SettingService.h"
#include "SoundManager.h"
#include "Utils/WebPage.h"
#include "engine/ui/Controls.h"

using namespace engine;

bool CSSettingScene::init() {
    constexpr float spaceBelow = 100;
    BaseCsb::init();
    addButton("header//btn_Return", [this] { onTapBack(); });
    addButton("header//btn_top", [this] { onTapTop(); });  // leads to the title screen
    auto* list = need<ListView>(getCsb(), "ListView");
    list->append(makeVolumeSliders());
    list->append(makeNotificationSwitches());
    list->append(makeQualitySwitch());
    list->append(makeAutoPlaySwitches());
    list->append(make<SimpleCsb>("menu_setting_list_04.csb"));  // the heading above the links
    list->append(makeLinkButtons());
    appendSpace(list, spaceBelow);
    return true;
}

// `volume`: one of the player's settings, from 0 to `max`. `apply` makes a change audible at once.
static void connectVolume(Node* part, const std::string& bar, float& volume, float max,
                          const std::function<void(float)>& apply) {
    constexpr float rounding = 0.001f;  // without this, 70 % might become 69 %
    auto* slider = need<Slider>(part, bar + "/bar_color");
    slider->setPercent(max > 0 ? static_cast<int>(volume / max * 100 + rounding) : 0);
    slider->onChanged = [&volume, max, apply](Slider* moved) {
        volume = static_cast<float>(moved->percent()) * max * 0.01f;
        apply(volume);
    };
}

Node* CSSettingScene::makeVolumeSliders() {
    const CommonParamEntity& limits = game()->getCommonParam();
    auto* part = make<SimpleCsb>("menu_setting_list_01.csb");
    connectVolume(part->getCsb(), "node_menu_setting_bar01", player().bgm_volume, limits.max_bgm_volume,
                  [](float volume) { sounds()->setBackgroundMusicVolume(volume); });
    connectVolume(part->getCsb(), "node_menu_setting_bar02", player().se_volume, limits.max_se_volume,
                  [](float volume) { sounds()->setEffectVolume(volume); });
    connectVolume(part->getCsb(), "node_menu_setting_bar03", player().voice_volume, limits.max_voice_volume,
                  [](float volume) { sounds()->setVoiceVolume(volume); });
    return part;
}

Node* CSSettingScene::makeNotificationSwitches() {
    auto* part = make<SimpleCsb>("menu_setting_list_02.csb");
    Node* layout = part->getCsb();
    // For notifications that all dice have recovered, that a visitor has new clothes, and that a sub character visits.
    addPart<CSSwitchTandy>(part, need(layout, "node_setting_switch_01"), &player().enable_noti_dice);
    addPart<CSSwitchTandy>(part, need(layout, "node_setting_switch_02"), &player().enable_noti_new_chara);
    addPart<CSSwitchTandy>(part, need(layout, "node_setting_switch_03"), &player().enable_noti_enemy_chara);
    return part;
}

// The low mode draws less, and so suits slow phones.
Node* CSSettingScene::makeQualitySwitch() {
    auto* part = make<SimpleCsb>("menu_setting_list_03.csb");
    Node* switchNode = need(part->getCsb(), "node_setting_switch_01");
    auto* lowModeSwitch = addPart<SimpleCsb>(part, switchNode, "menu_setting_switch.csb");
    lowModeSwitch->gotoEndFrameAndPause(CommonService::isLowMode() ? "on" : "off");
    lowModeSwitch->addButton("//btn_01", [lowModeSwitch] {
        SettingService::switchQuality();
        lowModeSwitch->playAnimation(CommonService::isLowMode() ? "on" : "off");
    });
    return part;
}

Node* CSSettingScene::makeAutoPlaySwitches() {
    auto* group = make<CSSettingGroup>();
    group->setLabelString("べんり機能");
    group->addItem("サイコロスキップ", &player().is_auto_dice_mode);
    group->addItem("バトルオート機能", &player().is_auto_battle_dice_mode);
    group->addItem("カジノオート機能", &casino()->playerCasino.is_auto_stop_slot);
    return group;
}

Node* CSSettingScene::makeLinkButtons() {
    auto* part = make<SimpleCsb>("menu_setting_list_05.csb");
    const auto& words = game()->getWordParam();
    part->addButton("//btn_license", [&words] { openWebPage(words.license_url); });
    part->addButton("//btn_service", [&words] { openWebPage(words.policy_url); });
    part->addButton("//btn_Inquiry", [this] { onTapInquiry(); });
    part->addButton("//btn_help", [&words] { openWebPage(words.help_link); });
    part->getButton("//btn_help")->setVisible(game()->getCommonParam().help_visible);
    return part;
}
