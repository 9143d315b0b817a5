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
    need<Text>(getCsb(), "node_enemy/text_enemyName")
        ->setText(_battle.boss.name + " Lv." + std::to_string(_battle.bossLevel));
    Node* plate = need(getCsb(), "node_enemy");
    _bossHp = addGauge(need<LoadingBar>(plate, "progress_enemyHP"), need<LoadingBar>(plate, "progress_enemyDamage"),
                       need<Text>(plate, "text_enemyHP"));
    _bossHp->initHP(_battle.bossMaxHp, _battle.bossCurrHp);
    _boss = make<OutlineRealChara>(StoryCharaSeqDTO(_battle.boss.real_chara_id, _battle.boss.clothes_id));
    _boss->setPosition({0, _battle.boss.real_chara_pos_y_in_battle});
    need(getCsb(), "node_chara")->addChild(_boss);
}

// Only one bonus fits over a character's head; the attack bonus takes precedence.
static DungeonBonusParameter badgeOf(DungeonBonusParameter bonus) {
    if (bonus.atkBonusPer > 0) bonus.hpBonus = 0;
    return bonus;
}

void CSDiceBattle::initParty() {
    need<Text>(getCsb(), "node_player/text_playerName")
        ->setText(_battle.userName + " Lv." + std::to_string(_battle.partyLevel));
    Node* plate = need(getCsb(), "node_player");
    _partyHp = addGauge(need<LoadingBar>(plate, "progress_playerHP"), need<LoadingBar>(plate, "progress_playerDamage"),
                        need<Text>(plate, "text_playerHP"));
    _partyHp->initHP(_battle.partyMaxHp, _battle.partyCurrHp);
    for (const DiceBattlePartyChara& member : _battle.partyCharaList) {
        if (member.charaType < 1 || member.charaType > 6) continue;
        auto* figure = make<SGChara>(charaOf(member.charaType), member.clothesId);
        figure->hideShadow();
        _party.push_back(figure);
        const std::string place = "party/chara_" + std::to_string(_party.size());
        need(getCsb(), place)->addChild(figure);
        const std::string badge = "party/special_" + std::to_string(_party.size());
        addPart<CSSpEffect>(this, need(getCsb(), badge), badgeOf(member));
    }
    constexpr std::size_t places = 6;
    for (std::size_t empty = _party.size() + 1; empty <= places; ++empty)
        need(getCsb(), "party/special_" + std::to_string(empty))->setVisible(false);
    setPartyFace(BaseChara::FaceType::Wait);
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
    if (auto voice = voices.find(type); voice != voices.end())
        ZutaUtils::Sound::playVoiceRandom(PWUtils::StringUtil::split(voice->second, ","));
}

void CSDiceBattle::setPartyFace(BaseChara::FaceType face, bool loop) {
    for (SGChara* figure : _party) figure->setFace(face, loop);
}

// Plays the voice of one party member.
void CSDiceBattle::playPartyVoice(PartyVoiceType type) const {
    auto voices = _battle.partyVoiceMap.find(type);
    if (voices == _battle.partyVoiceMap.end() || voices->second.empty()) return;
    std::size_t speaker = PWUtils::MathUtil::getRandomInteger<std::size_t>(0, voices->second.size() - 1);
    ZutaUtils::Sound::playVoiceRandom(PWUtils::StringUtil::split(voices->second[speaker], ","));
}

// ---- Effects ----

void CSDiceBattle::playStartCutIn(Ended ended) {
    constexpr int untilCalm = 50;
    setBossAction(RealCharaActionType::CutIn);
    fireAfterFrameCount(untilCalm, [this] { setBossAction(RealCharaActionType::Default); });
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

// Returns a callback that runs `function` on its second call: one comes from the animation, one from the HP bar.
static std::function<void()> afterBoth(std::function<void()> function) {
    return [function = std::move(function), calls = std::make_shared<int>(0)] {
        if (++*calls == 2) function();
    };
}

static constexpr int untilDrain = 12;

void CSDiceBattle::playBossDamage(const Status& boss, Ended ended) {
    bool isCritical = boss.dmgType == Status::Critical;
    setPartyFace(BaseChara::FaceType::Stroke, false);
    auto done = afterBoth(std::move(ended));
    playDamage(isCritical ? "attack_player_critical" : "attack_player", boss.dmg, done);
    whenBlowLands([this, isCritical, hp = boss.nextHp, done] {
        setBossAction(isCritical ? RealCharaActionType::CriticalDamage : RealCharaActionType::Damage);
        sounds()->playEffect(isCritical ? Sound::hardHit : Sound::hit);
        _bossHp->updateCurrentHp(hp, untilDrain, done);
    });
}

void CSDiceBattle::playPartyDamage(const Status& party, Ended ended) {
    bool isMissed = party.dmgType == Status::Miss;
    setBossAction(isMissed ? RealCharaActionType::Miss : RealCharaActionType::Attack);
    auto done = isMissed ? std::move(ended) : afterBoth(std::move(ended));
    playDamage(isMissed ? "attack_enemy_miss" : "attack_enemy", party.dmg, done);
    whenBlowLands([this, isMissed, hp = party.nextHp, done] {
        setPartyFace(isMissed ? BaseChara::FaceType::Stroke : BaseChara::FaceType::Expel, false);
        sounds()->playEffect(isMissed ? Sound::miss : Sound::hit);
        if (!isMissed) _partyHp->updateCurrentHp(hp, untilDrain, done);
    });
}

// The attacker takes a run first.
void CSDiceBattle::whenBlowLands(std::function<void()> then) {
    constexpr int run = 18;
    fireAfterFrameCount(_isSpeedUp ? run / 2 : run, std::move(then));
}

void CSDiceBattle::playDamage(const char* animation, std::int64_t damage, Ended ended) {
    need<BitmapText>(getCsb(), "ui_damage/node_damage/text_damage")->setText(std::to_string(damage));
    playAtBattleSpeed(animation, [this, ended = std::move(ended)] {
        setBossAction(RealCharaActionType::Default);
        ended();
    });
}
