#pragma once
#include "Module/UI/BaseCsb.h"

// All settings, and below them the links to help, terms and support. A change takes effect at once, and is stored with
// the next save.
class CSSettingScene : public BaseCsb {
public:
    CSSettingScene() : BaseCsb("menu_setting.csb") {}
    bool init() override;
    std::function<void()> onTapBack, onTapTop, onTapInquiry;

private:
    engine::Node* makeVolumeSliders();
    engine::Node* makeNotificationSwitches();
    engine::Node* makeQualitySwitch();
    engine::Node* makeAutoPlaySwitches();
    engine::Node* makeLinkButtons();
};
