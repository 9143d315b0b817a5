#pragma once
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "Csb/DiceBattle/CSDiceBattleAttackUI.h"
#include "Csb/DiceBattle/DiceBattleHPGuage.h"
#include "DataModel/Dungeon/DiceBattleDTO.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"

// The stage of a battle: the boss above, the party below, the HP of both, and the damage that they deal.
class CSDiceBattle : public BaseCsb {
public:
    explicit CSDiceBattle(DiceBattleDTO battle) : BaseCsb("dungeon_scene.csb"), _battle(std::move(battle)) {}
    bool init() override;

    void playStartCutIn(Ended ended);
    void playStep(const DiceBattleTurnSeqDTO& step, Ended ended);
    void playWait(Ended ended) { playAtBattleSpeed("wait", std::move(ended)); }  // the pause between two steps
    void playButtonEnable(bool enabled, Ended ended = {});
    void playButtonEnableWithNoAnimation(bool enabled);
    void resetPartyHp();  // refills the party's HP

    void setBossAction(RealCharaActionType type);  // sets the boss's pose and plays its voice
    void setPartyFace(BaseChara::FaceType face, bool loop = true);
    void playPartyVoice(PartyVoiceType type) const;
    CSDiceBattleAttackUI* getAttackUI() const { return _attack; }

    std::function<void(bool)> onSpeedUpChanged;
    void initSpeedUp(bool isSpeedUp);

private:
    void initBoss();
    void initParty();
    void playBossDamage(const DiceBattleTurnStatusDTO& boss, Ended ended);
    void playPartyDamage(const DiceBattleTurnStatusDTO& party, Ended ended);
    void playDamage(const char* animation, std::int64_t damage, Ended ended);
    void whenBlowLands(std::function<void()> then);
    void playAtBattleSpeed(const char* animation, Ended ended);
    DiceBattleHPGuage* addGauge(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers);

    DiceBattleDTO _battle;
    std::vector<SGChara*> _party;
    OutlineRealChara* _boss = nullptr;
    DiceBattleHPGuage *_bossHp = nullptr, *_partyHp = nullptr;
    CSDiceBattleAttackUI* _attack = nullptr;
    class CSSwitchOnOff* _speedSwitch = nullptr;
    bool _isSpeedUp = false;
};
