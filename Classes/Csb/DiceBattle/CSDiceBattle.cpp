#include "Csb/DiceBattle/CSDiceBattle.h"
#include "Csb/Common/Game/CSSpEffect.h"
#include "Csb/Common/Game/CSSwitchOnOff.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/MathUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/ZutaUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Text.h"

using namespace engine;
using Status = DiceBattleTurnStatusDTO;

// ---- The stage ----

bool CSDiceBattle::init() {
    BaseCsb::init();
    if (!_battle.bossBgImage.empty()) need<Sprite>(getCsb(), "dungeon_bg")->setPicture(_battle.bossBgImage);
    initBoss();
    initParty();
    _attackButtons = addPart<CSDiceBattleAttackUI>(this, need(getCsb(), "ui_attack"));
    addSpeedSwitch();
    return true;
}

// The switch doubles the speed of the attacks, also in later battles.
void CSDiceBattle::addSpeedSwitch() {
    _speedSwitch = addPart<CSSwitchOnOff>(this, need(getCsb(), "node_enemy/switch_speedup"));
    _speedSwitch->setTextSprite(CSSwitchOnOff::SwitchType::SpeedUp);
    _speedSwitch->onTap = [this](bool isOn) {
        _isSpeedUp = isOn;
        notify(onSpeedUpChanged, isOn);
    };
}

void CSDiceBattle::initSpeedUp(bool isSpeedUp) {
    _isSpeedUp = isSpeedUp;
    _speedSwitch->initOnOff(isSpeedUp);
}

DiceBattleHPGuage* CSDiceBattle::addHpGauge(LoadingBar* front, LoadingBar* back, Text* numbers) {
    auto* gauge = make<DiceBattleHPGuage>(front, back, numbers);
    addChild(gauge);  // the gauge is invisible, but its update() moves the bars
    return gauge;
}

void CSDiceBattle::initBoss() {
    Node* panel = need(getCsb(), "node_enemy");
    need<Text>(panel, "text_enemyName")->setText(_battle.boss.name + " Lv." + std::to_string(_battle.bossLevel));
    auto* hpBar = need<LoadingBar>(panel, "progress_enemyHP");
    auto* lostHpBar = need<LoadingBar>(panel, "progress_enemyDamage");  // behind hpBar
    _bossHpGauge = addHpGauge(hpBar, lostHpBar, need<Text>(panel, "text_enemyHP"));
    _bossHpGauge->initHP(_battle.bossMaxHp, _battle.bossCurrHp);

    const StoryCharaSeqDTO bossInClothes(_battle.boss.real_chara_id, _battle.boss.clothes_id);
    _boss = make<OutlineRealChara>(bossInClothes);
    _boss->setPosition({0, _battle.boss.real_chara_pos_y_in_battle});
    need(getCsb(), "node_chara")->addChild(_boss);
}

void CSDiceBattle::initParty() {
    Node* panel = need(getCsb(), "node_player");
    need<Text>(panel, "text_playerName")->setText(_battle.userName + " Lv." + std::to_string(_battle.partyLevel));
    auto* hpBar = need<LoadingBar>(panel, "progress_playerHP");
    auto* lostHpBar = need<LoadingBar>(panel, "progress_playerDamage");  // behind hpBar
    _partyHpGauge = addHpGauge(hpBar, lostHpBar, need<Text>(panel, "text_playerHP"));
    _partyHpGauge->initHP(_battle.partyMaxHp, _battle.partyCurrHp);
    addPartyMembers();
    setPartyFace(BaseChara::FaceType::Wait);
}

// A party can have fewer members than the layout has places for them.
void CSDiceBattle::addPartyMembers() {
    constexpr int lastChara = 6, placeCount = 6;
    for (const DiceBattlePartyChara& member : _battle.partyCharaList) {
        const bool isKnown = member.charaType >= 1 && member.charaType <= lastChara;
        if (isKnown) addPartyMember(member);  // there are no figures of other characters
    }
    const int memberCount = static_cast<int>(_party.size());
    for (int emptyPlace = memberCount + 1; emptyPlace <= placeCount; ++emptyPlace) {
        Node* bonusLabel = need(getCsb(), "party/special_" + std::to_string(emptyPlace));
        bonusLabel->setVisible(false);
    }
}

// With the figure, a label shows how the member strengthens the party.
void CSDiceBattle::addPartyMember(const DiceBattlePartyChara& member) {
    auto* figure = make<SGChara>(charaOf(member.charaType), member.clothesId);
    figure->hideShadow();
    _party.push_back(figure);
    const std::string number = std::to_string(_party.size());
    need(getCsb(), "party/chara_" + number)->addChild(figure);

    // The label has no room for two bonuses, so it shows only the one for the attack.
    const std::int64_t shownHpBonus = member.atkBonusPer > 0 ? 0 : member.hpBonus;
    const DungeonBonusParameter shownBonus{.atkBonusPer = member.atkBonusPer, .hpBonus = shownHpBonus};
    addPart<CSSpEffect>(this, need(getCsb(), "party/special_" + number), shownBonus);
}

void CSDiceBattle::resetPartyHp() { _partyHpGauge->initHP(_battle.partyMaxHp, _battle.partyMaxHp); }

// ---- Poses and voices ----

void CSDiceBattle::setBossAction(RealCharaActionType type) {
    const DungeonBossCharaEntity& boss = _battle.boss;
    _boss->takePoseFrom(game()->getRealCharaAction(boss.real_chara_action_pattern_id, type));
    const std::map<RealCharaActionType, std::string> voices{
        {RealCharaActionType::CutIn, boss.voice_path_cutin},
        {RealCharaActionType::Attack, boss.voice_path_atk},
        {RealCharaActionType::Damage, boss.voice_path_dmg},
        {RealCharaActionType::CriticalDamage, boss.voice_path_crdmg},
        {RealCharaActionType::Miss, boss.voice_path_miss}};
    if (!voices.contains(type)) return;
    ZutaUtils::Sound::playVoiceRandom(PWUtils::StringUtil::split(voices.at(type), ","));
}

void CSDiceBattle::setPartyFace(BaseChara::FaceType face, bool loop) {
    for (SGChara* figure : _party) figure->setFace(face, loop);
}

void CSDiceBattle::playPartyVoice(PartyVoiceType type) const {
    const auto row = _battle.partyVoiceMap.find(type);
    if (row == _battle.partyVoiceMap.end() || row->second.empty()) return;
    const std::vector<std::string>& voicesOfMembers = row->second;
    const auto member = PWUtils::MathUtil::getRandomInteger<std::size_t>(0, voicesOfMembers.size() - 1);
    ZutaUtils::Sound::playVoiceRandom(PWUtils::StringUtil::split(voicesOfMembers[member], ","));
}

// ---- Effects ----

void CSDiceBattle::playStartCutIn(std::function<void()> onEnded) {
    constexpr int framesOfPose = 50;
    setBossAction(RealCharaActionType::CutIn);
    fireAfterFrameCount(framesOfPose, [this] { setBossAction(RealCharaActionType::Default); });
    playAnimation("show", std::move(onEnded));
}

void CSDiceBattle::playButtonEnable(bool enabled, std::function<void()> onEnded) {
    _attackButtons->setTouchEnabled(enabled);
    playAnimation(enabled ? "btn_enable" : "btn_disable", std::move(onEnded));
}

void CSDiceBattle::playButtonEnableWithNoAnimation(bool enabled) {
    _attackButtons->setTouchEnabled(enabled);
    gotoEndFrameAndPause(enabled ? "btn_enable" : "btn_disable");
}

void CSDiceBattle::playAtBattleSpeed(const char* animation, std::function<void()> onEnded) {
    getActionTimeline()->setSpeed(_isSpeedUp ? 2.f : 1.f);
    playAnimation(animation, [this, onEnded = std::move(onEnded)] {
        getActionTimeline()->setSpeed(1);
        onEnded();
    });
}

void CSDiceBattle::playWait(std::function<void()> onEnded) { playAtBattleSpeed("wait", std::move(onEnded)); }

void CSDiceBattle::playTurnStep(const DiceBattleTurnSeqDTO& step, const Ended& onEnded) {
    if (step.seqType == DiceBattleTurnSeqDTO::Party)
        playBossDamage(step.bossInfo, onEnded);
    else
        playPartyDamage(step.partyInfo, onEnded);
}

// For two animations at the same time, each of which calls the returned function at its end.
static std::function<void()> atSecondCall(const std::function<void()>& next) {
    return [calls = std::make_shared<int>(0), next] {
        ++*calls;
        if (*calls == 2) next();
    };
}

static constexpr int framesUntilHpFalls = 12;

// The party runs to the boss, hits, and runs back, while the boss loses HP. `boss`: what the attack does to the boss.
void CSDiceBattle::playBossDamage(const Status& boss, const Ended& onEnded) {
    const bool isCritical = boss.dmgType == Status::Critical;
    // Called twice: when the party has returned, and when the boss's HP have fallen. The second call ends the attack.
    const Ended onPartEnded = atSecondCall(onEnded);
    setPartyFace(BaseChara::FaceType::Stroke, /*loop=*/false);  // the party smiles, as when the player strokes it
    auto onArrived = [this, isCritical, hp = boss.nextHp, onPartEnded] {  // called when the party hits the boss
        setBossAction(isCritical ? RealCharaActionType::CriticalDamage : RealCharaActionType::Damage);
        sounds()->playEffect(isCritical ? Sound::hardHit : Sound::hit);
        _bossHpGauge->updateCurrentHp(hp, framesUntilHpFalls, onPartEnded);
    };
    playAttack(isCritical ? "attack_player_critical" : "attack_player", boss.dmg, onArrived, onPartEnded);
}

// The boss runs to the party, hits, and runs back, while the party loses HP; or the boss misses. `party`: what the
// attack does to the party.
void CSDiceBattle::playPartyDamage(const Status& party, const Ended& onEnded) {
    if (party.dmgType == Status::Miss) {
        playBossMiss(onEnded);
        return;
    }
    // The step ends when the boss has returned and the party's HP have fallen. Either may come first.
    const Ended onPartEnded = atSecondCall(onEnded);
    setBossAction(RealCharaActionType::Attack);
    auto onArrived = [this, hp = party.nextHp, onPartEnded] {
        setPartyFace(BaseChara::FaceType::Expel, /*loop=*/false);  // the party looks surprised
        sounds()->playEffect(Sound::hit);
        _partyHpGauge->updateCurrentHp(hp, framesUntilHpFalls, onPartEnded);
    };
    playAttack("attack_enemy", party.dmg, onArrived, onPartEnded);
}

// The boss runs to the party, but misses it. The word "miss" appears in place of the damage.
void CSDiceBattle::playBossMiss(const Ended& onEnded) {
    setBossAction(RealCharaActionType::Miss);
    // Called when the boss has reached the party.
    auto onArrived = [this] {
        setPartyFace(BaseChara::FaceType::Stroke, /*loop=*/false);  // the party smiles
        sounds()->playEffect(Sound::miss);
    };
    playAttack("attack_enemy_miss", /*damage=*/0, onArrived, onEnded);
}

// An attack of the party or of the boss is one `animation` of the layout: the attacker runs to the opponent, the damage
// appears as a number, and the attacker runs back.
void CSDiceBattle::playAttack(const char* animation, std::int64_t damage, std::function<void()> onArrived,
                              const Ended& onEnded) {
    constexpr int framesOfRun = 18;
    need<BitmapText>(getCsb(), "ui_damage/node_damage/text_damage")->setText(std::to_string(damage));
    playAtBattleSpeed(animation, [this, onEnded] {
        setBossAction(RealCharaActionType::Default);  // ends the boss's pose of attack or pain
        onEnded();
    });
    // At this moment of the animation, the attacker reaches the opponent, whose reaction `onArrived` shows.
    fireAfterFrameCount(_isSpeedUp ? framesOfRun / 2 : framesOfRun, std::move(onArrived));
}
