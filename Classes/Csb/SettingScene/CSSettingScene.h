#pragma once
#include "Module/UI/BaseCsb.h"

// All that the player can set, in one list: volumes, messages from the game, and what it may do by itself; below them
// the ways to help, terms and support. Every change counts at once and is stored with the next save.
class CSSettingScene : public BaseCsb {
public:
    CSSettingScene() : BaseCsb("menu_setting.csb") {}
    bool init() override;
    std::function<void()> onTapBack, onTapTop, onTapInquiry;

private:
    engine::Node* makeVolumes();
    engine::Node* makeNotifications();
    engine::Node* makeQuality();
    engine::Node* makeComforts();
    engine::Node* makeLinks();
};
