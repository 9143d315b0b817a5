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
    addButton("//btn_dungeon_map", [this] { onTapMapDetailed(); });
    updateLevelAndExpBar();
}

void CSDungeonMapScene::onEnterTransitionDidFinish() {
    CSEventMapScene::onEnterTransitionDidFinish();
    schedule(this, "boss", [this](float) { updateBossRecoverInfo(); }, /*interval=*/1);
}

void CSDungeonMapScene::onUpdateValue() {
    CSEventMapScene::onUpdateValue();
    updateLevelAndExpBar();
}

void CSDungeonMapScene::updateLevelAndExpBar() {
    const int experience = events()->getProgress(eventId()).item_count;
    const int level = dungeon()->getPartyParameter(eventId(), experience).level;
    need<LoadingBar>(getCsb(), "header/bar_ELv")->setPercent(static_cast<float>(dungeon()->getExpPercent(eventId())));
    need<Text>(getCsb(), "header/Text_node_1/Text_01")->setText(std::to_string(level));
}

// After a lost battle, the boss recovers while the party walks back to it.
void CSDungeonMapScene::updateBossRecoverInfo() {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const std::int64_t secondsLeft = _recovery.recoverCompletedAt - now;
    const bool isRecovering = _recovery.bossMaxHp > 0 && secondsLeft > 0;
    for (const char* node : {"header/BG_boss", "header/bar_boss", "header/Text_node_2"})
        need(getCsb(), node)->setVisible(isRecovering);
    if (!isRecovering) return;
    const float hpPercent = 100 * static_cast<float>(_recovery.hpAt(now)) / static_cast<float>(_recovery.bossMaxHp);
    need<LoadingBar>(getCsb(), "header/bar_boss")->setPercent(hpPercent);
    const std::int64_t minutesLeft = secondsLeft / 60 + 1;  // "+ 1" counts the minute that has begun
    auto* minutes = need<Text>(getCsb(), "header/Text_node_2/Text_01");
    minutes->setText(std::to_string(minutesLeft));
}
