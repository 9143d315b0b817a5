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
    constexpr float below = 100;
    BaseCsb::init();
    addButton("header//btn_Return", [this] { onTapBack(); });
    addButton("header//btn_top", [this] { onTapTop(); });
    auto* list = need<ListView>(getCsb(), "ListView");
    for (Node* part : {makeVolumes(), makeNotifications(), makeQuality(), makeComforts(),
                       static_cast<Node*>(make<SimpleCsb>("menu_setting_list_04.csb")), makeLinks()})
        list->append(part);
    appendSpace(list, below);
    return true;
}

Node* CSSettingScene::makeVolumes() {
    const CommonParamEntity& limits = game()->getCommonParam();
    struct {
        const char* bar;
        float& volume;
        float most;
        void (SoundManager::*set)(float);
    } volumes[] = {
        {"node_menu_setting_bar01", player().bgm_volume, limits.max_bgm_volume,
         &SoundManager::setBackgroundMusicVolume},
        {"node_menu_setting_bar02", player().se_volume, limits.max_se_volume, &SoundManager::setEffectVolume},
        {"node_menu_setting_bar03", player().voice_volume, limits.max_voice_volume, &SoundManager::setVoiceVolume},
    };
    auto* part = make<SimpleCsb>("menu_setting_list_01.csb");
    for (auto& row : volumes) {
        constexpr float rounding = 0.001f;
        auto* slider = need<Slider>(part->getCsb(), std::string(row.bar) + "/bar_color");
        slider->setPercent(row.most > 0 ? static_cast<int>(row.volume / row.most * 100 + rounding) : 0);
        slider->onChanged = [row](Slider* moved) {
            row.volume = static_cast<float>(moved->percent()) * row.most * 0.01f;
            (sounds()->*row.set)(row.volume);
        };
    }
    return part;
}

Node* CSSettingScene::makeNotifications() {
    auto* part = make<SimpleCsb>("menu_setting_list_02.csb");
    std::pair<const char*, bool*> switches[] = {{"node_setting_switch_01", &player().enable_noti_dice},
                                                {"node_setting_switch_02", &player().enable_noti_new_chara},
                                                {"node_setting_switch_03", &player().enable_noti_enemy_chara}};
    for (auto [node, value] : switches) addPart<CSSwitchTandy>(part, need(part->getCsb(), node), value);
    return part;
}

Node* CSSettingScene::makeQuality() {
    auto* part = make<SimpleCsb>("menu_setting_list_03.csb");
    auto* onOff = addPart<SimpleCsb>(part, need(part->getCsb(), "node_setting_switch_01"), "menu_setting_switch.csb");
    onOff->gotoEndFrameAndPause(CommonService::isLowMode() ? "on" : "off");
    onOff->addButton("//btn_01", [onOff] {
        SettingService::switchQuality();
        onOff->playAnimation(CommonService::isLowMode() ? "on" : "off");
    });
    return part;
}

Node* CSSettingScene::makeComforts() {
    auto* group = make<CSSettingGroup>();
    group->setLabelString("べんり機能");
    group->addItem("サイコロスキップ", &player().is_auto_dice_mode);
    group->addItem("バトルオート機能", &player().is_auto_battle_dice_mode);
    group->addItem("カジノオート機能", &casino()->playerCasino.is_auto_stop_slot);
    return group;
}

Node* CSSettingScene::makeLinks() {
    auto* part = make<SimpleCsb>("menu_setting_list_05.csb");
    const auto& words = game()->getWordParam();
    part->addButton("//btn_license", [&words] { openWebPage(words.license_url); });
    part->addButton("//btn_service", [&words] { openWebPage(words.policy_url); });
    part->addButton("//btn_Inquiry", [this] { onTapInquiry(); });
    part->addButton("//btn_help", [&words] { openWebPage(words.help_link); });
    part->getButton("//btn_help")->setVisible(game()->getCommonParam().help_visible);
    return part;
}
