#include "Csb/SugorokuScene/Map/CSBossCutin.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "GameManager.h"
#include "Service/Dungeon/DiceBattleService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSBossCutin::init() {
    BaseCsb::init();
    const DiceBattleDTO& battle = game()->getDiceBattleSvc()->diceBattleInfo;
    auto* boss = make<OutlineRealChara>(StoryCharaSeqDTO(battle.boss.real_chara_id, battle.boss.clothes_id));
    boss->takePoseFrom(
        game()->getRealCharaAction(battle.boss.real_chara_action_pattern_id, RealCharaActionType::CutIn));
    constexpr float tilt = -7;
    boss->setRotation(tilt);
    boss->setY(battle.boss.real_chara_pos_y_in_cutin);
    need(getCsb(), "Clipping/boss_node")->addChild(boss);
    need<Text>(getCsb(), "//boss_name")->setText(battle.boss.name + " Lv." + std::to_string(battle.bossLevel));
    return true;
}

void CSBossCutin::showCutin(std::function<void()> onEnded) {
    sounds()->playEffect(Sound::diceFigure);
    playAnimation("cutin", std::move(onEnded));
}
