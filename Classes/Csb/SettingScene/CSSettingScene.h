#pragma once
#include "Module/UI/BaseCsb.h"

// The list of all settings: volumes, notifications and auto play, and below them the links to help, terms and support.
// Every change takes effect at once and is stored with the next save.
class CSSettingScene : public BaseCsb {
public:
    CSSettingScene() : BaseCsb("menu_setting.csb") {}
    bool init() override;
    std::function<void()> onTapBack, onTapTop, onTapInquiry;

private:
    engine::Node* makeVolumes();
    engine::Node* makeNotifications();
    engine::Node* makeQuality();
    engine::Node* makeAutoPlay();
    engine::Node* makeLinks();
};
