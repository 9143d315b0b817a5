#pragma once
#include "DataModel/Dungeon/DungeonBossCharaEntity.h"
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include <map>
#include <string>
#include <vector>

enum class PartyVoiceType { OneDie, TwoDice, Win, Lose, Retry, GiveUp };

// A party member, with the bonus from their clothes.
struct DiceBattlePartyChara : DungeonBonusParameter {
    int charaType = 0;  // 1 to 6
    int clothesId = 0;
};

struct DiceBattleDTO {
    DungeonBossCharaEntity boss;
    std::string bossBgImage;
    int bossLevel = 0;
    std::int64_t bossMaxHp = 0;
    std::int64_t bossCurrHp = 0;
    std::int64_t bossAtk = 0;

    std::string userName;
    int partyLevel = 0;
    std::int64_t partyMaxHp = 0;
    std::int64_t partyCurrHp = 0;
    std::int64_t partyAtk = 0;
    double atkBonusPer = 0;
    double criticalRate = 0;
    double criticalDmgRate = 0;
    std::vector<DiceBattlePartyChara> partyCharaList;
    std::map<PartyVoiceType, std::vector<std::string>> partyVoiceMap;
};
