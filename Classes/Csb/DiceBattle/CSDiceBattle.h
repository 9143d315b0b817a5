#pragma once
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "Csb/DiceBattle/CSDiceBattleAttackUI.h"
#include "Csb/DiceBattle/DiceBattleHPGuage.h"
#include "DataModel/Dungeon/DiceBattleDTO.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"

// The view of a battle: the boss at the top, the party at the bottom, and the HP of both. It plays the steps of a turn:
// in each step one side attacks the other.
class CSDiceBattle : public BaseCsb {
public:
    explicit CSDiceBattle(DiceBattleDTO battle) : BaseCsb("dungeon_scene.csb"), _battle(std::move(battle)) {}
    bool init() override;

    void playStartCutIn(std::function<void()> onEnded);                              // plays the opening of the battle
    void playStep(const DiceBattleTurnSeqDTO& step, std::function<void()> onEnded);  // plays one attack
    void playWait(std::function<void()> onEnded);                             // plays the pause between two steps
    void playButtonEnable(bool enabled, std::function<void()> onEnded = {});  // enables the attack buttons
    void playButtonEnableWithNoAnimation(bool enabled);                       // enables the attack buttons at once
    void resetPartyHp();                                                      // refills the party's HP

    void setBossAction(RealCharaActionType type);                   // sets the boss's pose and plays its voice
    void setPartyFace(BaseChara::FaceType face, bool loop = true);  // shows this face on all members
    void playPartyVoice(PartyVoiceType type) const;                 // plays the voice of a random member of the party
    CSDiceBattleAttackUI* getAttackUI() const { return _attackButtons; }

    std::function<void(bool)> onSpeedUpChanged;  // called when the player switches the faster animations on or off
    void initSpeedUp(bool isSpeedUp);            // sets the switch for faster animations; true: on

private:
    void addSpeedSwitch();
    void initBoss();   // adds the boss, with name, level and HP
    void initParty();  // adds the party, with level and HP
    // Plays the party's attack.
    void playBossDamage(const DiceBattleTurnStatusDTO& boss, std::function<void()> onEnded);
    // Plays the boss's attack.
    void playPartyDamage(const DiceBattleTurnStatusDTO& party, std::function<void()> onEnded);
    void playBossMiss(std::function<void()> onEnded);  // plays an attack without damage
    void playAttack(const char* animation, std::int64_t damage, std::function<void()> onEnded);
    // Calls `function` when the attacker has reached the other side.
    void callAfterRunToOpponent(std::function<void()> function);
    // Plays twice as fast if the player wants that.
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
