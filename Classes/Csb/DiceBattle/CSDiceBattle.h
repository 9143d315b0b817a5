#pragma once
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "Csb/DiceBattle/CSDiceBattleAttackUI.h"
#include "Csb/DiceBattle/DiceBattleHPGuage.h"
#include "DataModel/Dungeon/DiceBattleDTO.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"

// The boss at the top, the party at the bottom, and the HP of both. In each step of a turn, one side attacks the other.
class CSDiceBattle : public BaseCsb {
public:
    explicit CSDiceBattle(DiceBattleDTO battle) : BaseCsb("dungeon_scene.csb"), _battle(std::move(battle)) {}
    bool init() override;

    void playStartCutIn(std::function<void()> onEnded);
    void playTurnStep(const DiceBattleTurnSeqDTO& step, const Ended& onEnded);
    void playWait(std::function<void()> onEnded);  // between two steps
    void playButtonEnable(bool enabled, std::function<void()> onEnded = {});
    void playButtonEnableWithNoAnimation(bool enabled);
    void resetPartyHp();

    void setBossAction(RealCharaActionType type);  // also plays a voice
    void setPartyFace(BaseChara::FaceType face, bool loop = true);
    void playPartyVoice(PartyVoiceType type) const;  // the voice of a random member
    CSDiceBattleAttackUI* getAttackUI() const { return _attackButtons; }

    std::function<void(bool)> onSpeedUpChanged;
    void initSpeedUp(bool isSpeedUp);

private:
    void addSpeedSwitch();
    void initBoss();
    void initParty();
    void playBossDamage(const DiceBattleTurnStatusDTO& boss, const Ended& onEnded);
    void playPartyDamage(const DiceBattleTurnStatusDTO& party, const Ended& onEnded);
    void playBossMiss(const Ended& onEnded);
    // `onArrived`: the attacker has reached the opponent. `onEnded`: the attacker has returned.
    void playAttack(const char* animation, std::int64_t damage, std::function<void()> onArrived, const Ended& onEnded);
    void playAtBattleSpeed(const char* animation, std::function<void()> onEnded);
    void addPartyMembers();
    void addPartyMember(const DiceBattlePartyChara& member);
    DiceBattleHPGuage* addHpGauge(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers);

    DiceBattleDTO _battle;
    std::vector<SGChara*> _party;
    OutlineRealChara* _boss = nullptr;
    DiceBattleHPGuage *_bossHpGauge = nullptr, *_partyHpGauge = nullptr;
    CSDiceBattleAttackUI* _attackButtons = nullptr;
    class CSSwitchOnOff* _speedSwitch = nullptr;
    bool _isSpeedUp = false;
};
