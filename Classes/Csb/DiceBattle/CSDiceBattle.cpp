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
    _attack = addPart<CSDiceBattleAttackUI>(this, need(getCsb(), "ui_attack"));
    _speedSwitch = addPart<CSSwitchOnOff>(this, need(getCsb(), "node_enemy/switch_speedup"));
    _speedSwitch->setTextSprite(CSSwitchOnOff::SwitchType::SpeedUp);
    _speedSwitch->onTap = [this](bool on) {
        _isSpeedUp = on;
        notify(onSpeedUpChanged, on);
    };
    return true;
}

void CSDiceBattle::initSpeedUp(bool isSpeedUp) {
    _isSpeedUp = isSpeedUp;
    _speedSwitch->initOnOff(isSpeedUp);
}

DiceBattleHPGuage* CSDiceBattle::addGauge(LoadingBar* front, LoadingBar* back, Text* numbers) {
    auto* gauge = make<DiceBattleHPGuage>(front, back, numbers);
    addChild(gauge);
    return gauge;
}

void CSDiceBattle::initBoss() {
    Node* panel = need(getCsb(), "node_enemy");
    need<Text>(panel, "text_enemyName")->setText(_battle.boss.name + " Lv." + std::to_string(_battle.bossLevel));
    _bossHp = addGauge(need<LoadingBar>(panel, "progress_enemyHP"), need<LoadingBar>(panel, "progress_enemyDamage"),
                       need<Text>(panel, "text_enemyHP"));
    _bossHp->initHP(_battle.bossMaxHp, _battle.bossCurrHp);

    _boss = make<OutlineRealChara>(StoryCharaSeqDTO(_battle.boss.real_chara_id, _battle.boss.clothes_id));
    _boss->setPosition({0, _battle.boss.real_chara_pos_y_in_battle});
    need(getCsb(), "node_chara")->addChild(_boss);
}

void CSDiceBattle::initParty() {
    constexpr std::size_t maxMembers = 6;
    Node* panel = need(getCsb(), "node_player");
    need<Text>(panel, "text_playerName")->setText(_battle.userName + " Lv." + std::to_string(_battle.partyLevel));
    _partyHp = addGauge(need<LoadingBar>(panel, "progress_playerHP"), need<LoadingBar>(panel, "progress_playerDamage"),
                        need<Text>(panel, "text_playerHP"));
    _partyHp->initHP(_battle.partyMaxHp, _battle.partyCurrHp);

    for (const DiceBattlePartyChara& member : _battle.partyCharaList) {
        const bool isTraveller = member.charaType >= 1 && member.charaType <= 6;
        if (isTraveller) addPartyMember(member);
    }
    for (std::size_t number = _party.size() + 1; number <= maxMembers; ++number)
        need(getCsb(), "party/special_" + std::to_string(number))->setVisible(false);
    setPartyFace(BaseChara::FaceType::Wait);
}

void CSDiceBattle::addPartyMember(const DiceBattlePartyChara& member) {
    auto* figure = make<SGChara>(charaOf(member.charaType), member.clothesId);
    figure->hideShadow();
    _party.push_back(figure);
    const std::string number = std::to_string(_party.size());
    need(getCsb(), "party/chara_" + number)->addChild(figure);

    DungeonBonusParameter bonus = member;
    if (bonus.atkBonusPer > 0) bonus.hpBonus = 0;  // there is room for one bonus only
    addPart<CSSpEffect>(this, need(getCsb(), "party/special_" + number), bonus);
}

void CSDiceBattle::resetPartyHp() { _partyHp->initHP(_battle.partyMaxHp, _battle.partyMaxHp); }

// ---- Poses and voices ----

void CSDiceBattle::setBossAction(RealCharaActionType type) {
    const DungeonBossCharaEntity& boss = _battle.boss;
    _boss->act(game()->getRealCharaAction(boss.real_chara_action_pattern_id, type));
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

// Plays the voice of a random party member.
void CSDiceBattle::playPartyVoice(PartyVoiceType type) const {
    const auto row = _battle.partyVoiceMap.find(type);
    if (row == _battle.partyVoiceMap.end() || row->second.empty()) return;
    const std::vector<std::string>& voicesOfMembers = row->second;
    const auto member = PWUtils::MathUtil::getRandomInteger<std::size_t>(0, voicesOfMembers.size() - 1);
    ZutaUtils::Sound::playVoiceRandom(PWUtils::StringUtil::split(voicesOfMembers[member], ","));
}

// ---- Effects ----

void CSDiceBattle::playStartCutIn(Ended ended) {
    constexpr int framesOfPose = 50;
    setBossAction(RealCharaActionType::CutIn);
    fireAfterFrameCount(framesOfPose, [this] { setBossAction(RealCharaActionType::Default); });
    playAnimation("show", false, std::move(ended));
}

void CSDiceBattle::playButtonEnable(bool enabled, Ended ended) {
    _attack->setTouchEnabled(enabled);
    playAnimation(enabled ? "btn_enable" : "btn_disable", false, std::move(ended));
}

void CSDiceBattle::playButtonEnableWithNoAnimation(bool enabled) {
    _attack->setTouchEnabled(enabled);
    gotoEndFrameAndPause(enabled ? "btn_enable" : "btn_disable");
}

void CSDiceBattle::playAtBattleSpeed(const char* animation, Ended ended) {
    getActionTimeline()->setSpeed(_isSpeedUp ? 2.f : 1.f);
    playAnimation(animation, false, [this, ended = std::move(ended)] {
        getActionTimeline()->setSpeed(1);
        ended();
    });
}

void CSDiceBattle::playStep(const DiceBattleTurnSeqDTO& step, Ended ended) {
    if (step.seqType == DiceBattleTurnSeqDTO::Party)
        playBossDamage(step.bossInfo, std::move(ended));
    else
        playPartyDamage(step.partyInfo, std::move(ended));
}

// A step ends when both its animation and the HP bar have ended. Returns a callback for both of them, which calls
// `ended` the second time.
static std::function<void()> afterBoth(std::function<void()> ended) {
    auto calls = std::make_shared<int>(0);
    return [ended = std::move(ended), calls] {
        ++*calls;
        if (*calls == 2) ended();
    };
}

static constexpr int framesUntilHpFalls = 12;

void CSDiceBattle::playBossDamage(const Status& boss, Ended ended) {
    const bool isCritical = boss.dmgType == Status::Critical;
    setPartyFace(BaseChara::FaceType::Stroke, /*loop=*/false);
    const Ended onPartEnded = afterBoth(std::move(ended));
    playDamage(isCritical ? "attack_player_critical" : "attack_player", boss.dmg, onPartEnded);
    callWhenBlowLands([this, isCritical, hp = boss.nextHp, onPartEnded] {
        setBossAction(isCritical ? RealCharaActionType::CriticalDamage : RealCharaActionType::Damage);
        sounds()->playEffect(isCritical ? Sound::hardHit : Sound::hit);
        _bossHp->updateCurrentHp(hp, framesUntilHpFalls, onPartEnded);
    });
}

void CSDiceBattle::playPartyDamage(const Status& party, Ended ended) {
    if (party.dmgType == Status::Miss) {
        playMiss(party, std::move(ended));
        return;
    }
    setBossAction(RealCharaActionType::Attack);
    const Ended onPartEnded = afterBoth(std::move(ended));
    playDamage("attack_enemy", party.dmg, onPartEnded);
    callWhenBlowLands([this, hp = party.nextHp, onPartEnded] {
        setPartyFace(BaseChara::FaceType::Expel, /*loop=*/false);
        sounds()->playEffect(Sound::hit);
        _partyHp->updateCurrentHp(hp, framesUntilHpFalls, onPartEnded);
    });
}

void CSDiceBattle::playMiss(const Status& party, Ended ended) {
    setBossAction(RealCharaActionType::Miss);
    playDamage("attack_enemy_miss", party.dmg, std::move(ended));
    callWhenBlowLands([this] {
        setPartyFace(BaseChara::FaceType::Stroke, /*loop=*/false);
        sounds()->playEffect(Sound::miss);
    });
}

// In all attack animations, the attacker first runs towards the other side.
void CSDiceBattle::callWhenBlowLands(std::function<void()> function) {
    constexpr int framesOfRun = 18;
    fireAfterFrameCount(_isSpeedUp ? framesOfRun / 2 : framesOfRun, std::move(function));
}

void CSDiceBattle::playDamage(const char* animation, std::int64_t damage, Ended ended) {
    need<BitmapText>(getCsb(), "ui_damage/node_damage/text_damage")->setText(std::to_string(damage));
    playAtBattleSpeed(animation, [this, ended = std::move(ended)] {
        setBossAction(RealCharaActionType::Default);
        ended();
    });
}
