#include "Csb/DungeonSugorokuScene/CSDungeonMapScene.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Frame.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSDungeonMapScene::init() {
    CSEventMapScene::init();
    _recovery = dungeon()->getBossRecoverInfo(eventId());
    updateBossRecoverInfo();
    return true;
}

void CSDungeonMapScene::initHeaderUI(Node* header) {
    CSEventMapScene::initHeaderUI(header);
    need<Text>(header, "dungeon_map_areaBG/Text_01")->setText(dungeon()->getCurrAreaName(eventId()));
    addMapButton(header, "btn_dungeon_map");
    updateLevelAndExpBar();
}

void CSDungeonMapScene::onEnterTransitionDidFinish() {
    CSEventMapScene::onEnterTransitionDidFinish();
    schedule(
        this, "boss", [this](float) { updateBossRecoverInfo(); }, 1);
}

void CSDungeonMapScene::onUpdateValue() {
    CSEventMapScene::onUpdateValue();
    updateLevelAndExpBar();
}

void CSDungeonMapScene::updateLevelAndExpBar() {
    int items = events()->getProgress(eventId()).item_count;
    need<LoadingBar>(getCsb(), "header/bar_ELv")->setPercent(static_cast<float>(dungeon()->getExpPercent(eventId())));
    need<Text>(getCsb(), "header/Text_node_1/Text_01")
        ->setText(std::to_string(dungeon()->getPartyParameter(eventId(), items).level));
}

void CSDungeonMapScene::updateBossRecoverInfo() {
    long rest = _recovery.recoverCompletedAt - PWUtils::TimeUtil::getNow();
    bool isHurt = _recovery.bossMaxHp > 0 && rest > 0;
    for (const char* node : {"header/BG_boss", "header/bar_boss", "header/Text_node_2"})
        need(getCsb(), node)->setVisible(isHurt);
    if (!isHurt) return;
    double missing = static_cast<double>(rest) * _recovery.recoverHpPerSec;
    double whole = static_cast<double>(_recovery.bossMaxHp);
    need<LoadingBar>(getCsb(), "header/bar_boss")->setPercent(static_cast<float>(100 * (whole - missing) / whole));
    need<Text>(getCsb(), "header/Text_node_2/Text_01")->setText(std::to_string((rest + 60) / 60));
}
