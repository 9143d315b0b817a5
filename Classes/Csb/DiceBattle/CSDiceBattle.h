#pragma once
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "Csb/DiceBattle/CSDiceBattleAttackUI.h"
#include "Csb/DiceBattle/DiceBattleHPGuage.h"
#include "DataModel/Dungeon/DiceBattleDTO.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"

// What the scene of a battle shows: the boss at the top, the party at the bottom, and the HP of both. It plays the
// steps of a turn, in which each side in turn attacks the other.
class CSDiceBattle : public BaseCsb {
public:
    explicit CSDiceBattle(DiceBattleDTO battle) : BaseCsb("dungeon_scene.csb"), _battle(std::move(battle)) {}
    bool init() override;

    void playStartCutIn(Ended ended);
    void playStep(const DiceBattleTurnSeqDTO& step, Ended ended);
    void playWait(Ended ended) { playAtBattleSpeed("wait", std::move(ended)); }  // the pause between two steps
    void playButtonEnable(bool enabled, Ended ended = {});                       // of the buttons that attack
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
    void playMiss(const DiceBattleTurnStatusDTO& party, Ended ended);
    void playDamage(const char* animation, std::int64_t damage, Ended ended);
    void callWhenBlowLands(std::function<void()> function);
    void playAtBattleSpeed(const char* animation, Ended ended);
    void addPartyMember(const DiceBattlePartyChara& member);
    DiceBattleHPGuage* addGauge(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers);

    DiceBattleDTO _battle;
    std::vector<SGChara*> _party;
    OutlineRealChara* _boss = nullptr;
    DiceBattleHPGuage *_bossHp = nullptr, *_partyHp = nullptr;
    CSDiceBattleAttackUI* _attack = nullptr;
    class CSSwitchOnOff* _speedSwitch = nullptr;
    bool _isSpeedUp = false;
};
