#include "DataModel/PlayerAnnounceEntity.h"
#include "SampleGame.h"
#include "Service/AnnounceService.h"
#include "engine/ui/Controls.h"

using namespace engine;

namespace {

class NewsAndSettingsTest : public SampleGame {
protected:
    void open(SceneType type) {
        replaceScene(SceneManager::getInstance()->getScene(SceneStackInfo(type)));
        player.wait(1);
    }
    Driver player;
};

}  // namespace

TEST_F(NewsAndSettingsTest, NewsThatWereOpenedAreNotNewAnyMore) {
    auto news = game()->getAnnounceSvc()->getAnnounceInfoList();
    ASSERT_FALSE(news.empty());
    open(SceneType::Announce);
    for (std::size_t index = 0; index < news.size(); ++index) {
        player.tap(300, static_cast<float>(240 + index * 146)).wait(1);
        player.tap("//btn_close").wait(1);
    }
    for (const AnnounceDTO& entry : game()->getAnnounceSvc()->getAnnounceInfoList()) EXPECT_FALSE(entry.isNew);
    EXPECT_TRUE(player) << player.error();
}

TEST_F(NewsAndSettingsTest, SettingsCountAtOnceAndComeBack) {
    game()->_playerEntity.bgm_volume = 0.555f;
    open(SceneType::Setting);
    auto* slider = need<Slider>(runningScene(), "//node_menu_setting_bar01/bar_color");
    EXPECT_EQ(slider->percent(), 55);
    Vec2 knob = slider->toWorld({0, 0});
    player.tap(knob.x + slider->size().width, 1136 - knob.y - 10).wait(0.6);
    EXPECT_FLOAT_EQ(game()->_playerEntity.bgm_volume, 1);
    player.tap("//node_setting_switch_03//btn_01").wait(0.6).drag({320, 900}, {320, 200}).wait(2);
    EXPECT_FALSE(game()->_playerEntity.enable_noti_enemy_chara);
    EXPECT_TRUE(player) << player.error();
}
