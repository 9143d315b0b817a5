#pragma once
#include "Module/UI/BaseCsb.h"

// The list of all settings, and below them the links to help, terms and support. Every change takes effect at once, and
// is stored with the next save.
class CSSettingScene : public BaseCsb {
public:
    CSSettingScene() : BaseCsb("menu_setting.csb") {}
    bool init() override;
    std::function<void()> onTapBack, onTapTop, onTapInquiry;  // called for the buttons "back", "title" and "support"

private:
    engine::Node* makeVolumeSliders();         // makes the sliders for music, sound effects and voices
    engine::Node* makeNotificationSwitches();  // makes the switches that allow notifications
    engine::Node* makeQualitySwitch();         // makes the switch between high and low graphics quality
    engine::Node* makeAutoPlaySwitches();      // makes the switches that let the game play by itself
    engine::Node* makeLinkButtons();           // makes the buttons for terms, help and support
};
