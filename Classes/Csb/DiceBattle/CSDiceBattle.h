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

    void playStartCutIn(std::function<void()> onEnded);                         // plays the battle's beginning
    void playTurnStep(const DiceBattleTurnSeqDTO& step, const Ended& onEnded);  // plays one side's attack
    void playWait(std::function<void()> onEnded);                               // plays the pause between two steps
    void playButtonEnable(bool enabled, std::function<void()> onEnded = {});    // enables or locks the attack buttons
    void playButtonEnableWithNoAnimation(bool enabled);  // enables or locks the attack buttons at once
    void resetPartyHp();                                 // refills the party's HP

    void setBossAction(RealCharaActionType type);                   // sets the boss's pose and plays its voice
    void setPartyFace(BaseChara::FaceType face, bool loop = true);  // shows this face on all members
    void playPartyVoice(PartyVoiceType type) const;                 // plays the voice of a random member of the party
    CSDiceBattleAttackUI* getAttackUI() const { return _attackButtons; }

    std::function<void(bool)> onSpeedUpChanged;  // called when the player switches the faster animations on or off
    void initSpeedUp(bool isSpeedUp);            // sets the switch for faster animations; true: on

private:
    void addSpeedSwitch();  // adds the switch for faster animations
    void initBoss();        // adds the boss, with name, level and HP
    void initParty();       // adds the party, with level and HP
    void playBossDamage(const DiceBattleTurnStatusDTO& boss, const Ended& onEnded);    // the party attacks
    void playPartyDamage(const DiceBattleTurnStatusDTO& party, const Ended& onEnded);  // the boss attacks
    void playBossMiss(const Ended& onEnded);  // plays an attack that misses the party
    // Plays an attack. `onArrived` is called when the attacker has reached the opponent, and `onEnded` when the
    // attacker has returned.
    void playAttack(const char* animation, std::int64_t damage, std::function<void()> onArrived, const Ended& onEnded);
    // Plays the animation, twice as fast if the player has switched on faster battles.
    void playAtBattleSpeed(const char* animation, std::function<void()> onEnded);
    void addPartyMembers();                                   // adds a figure for each member of the party
    void addPartyMember(const DiceBattlePartyChara& member);  // adds the member's figure and bonus
    DiceBattleHPGuage* addHpGauge(engine::LoadingBar* front, engine::LoadingBar* back, engine::Text* numbers);

    DiceBattleDTO _battle;
    std::vector<SGChara*> _party;
    OutlineRealChara* _boss = nullptr;
    DiceBattleHPGuage *_bossHpGauge = nullptr, *_partyHpGauge = nullptr;
    CSDiceBattleAttackUI* _attackButtons = nullptr;
    class CSSwitchOnOff* _speedSwitch = nullptr;
    bool _isSpeedUp = false;
};
