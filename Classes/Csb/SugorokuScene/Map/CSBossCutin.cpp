#include "Csb/SugorokuScene/Map/CSBossCutin.h"
#include "Csb/Common/OutlineRealChara.h"
#include "Csb/Common/RealChara.h"
#include "GameManager.h"
#include "Service/DiceBattleService.h"
#include "SoundManager.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSBossCutin::init() {
    BaseCsb::init();
    const DiceBattleDTO& battle = GameManager::getInstance()->getDiceBattleSvc()->diceBattleInfo;
    auto* boss = make<OutlineRealChara>(StoryCharaSeqDTO(battle.boss.real_chara_id, battle.boss.clothes_id));
    auto action = GameManager::getInstance()->getRealCharaAction(battle.boss.real_chara_action_pattern_id,
                                                                 RealCharaActionType::CutIn);
    boss->setAnim(action.anim, true);
    boss->setPose(action.pose);
    boss->setFace(action.face);
    boss->setRotation(-7);
    boss->setY(battle.boss.real_chara_pos_y_in_cutin);
    need(getCsb(), "Clipping/boss_node")->addChild(boss);
    need<Text>(getCsb(), "//boss_name")->setText(battle.boss.name + " Lv." + std::to_string(battle.bossLevel));
    return true;
}

void CSBossCutin::showCutin(std::function<void()> ended) {
    SoundManager::getInstance()->playEffect("5122dc57b2e3418aac57daa43742f4b886bf7b18.png");
    playAnimation("cutin", false, std::move(ended));
}
