#pragma once
#include <cstdint>
#include <string>
#include <vector>

enum class DiceBattleResult { Undecided, Win, Lose };

struct DiceBattleTurnStatusDTO {
    enum Damage { None, Hit, Critical, Miss };

    int dmgType = None;
    std::int64_t dmg = 0;
    std::int64_t maxHp = 0;
    std::int64_t currHp = 0;  // before the step
    std::int64_t nextHp = 0;
    bool operator==(const DiceBattleTurnStatusDTO&) const = default;
};

// One step of a turn: an attack.
struct DiceBattleTurnSeqDTO {
    enum Attacker { Party, Boss };

    int seqType = Party;
    DiceBattleTurnStatusDTO bossInfo;
    DiceBattleTurnStatusDTO partyInfo;
    bool operator==(const DiceBattleTurnSeqDTO&) const = default;
};

// A turn, decided before it is shown, and stored, so that a restart does not throw the dice anew.
struct DiceBattleTurnInfoDTO {
    std::vector<int> diceNumList;
    std::vector<DiceBattleTurnSeqDTO> seqList;
    DiceBattleResult result = DiceBattleResult::Undecided;
    bool operator==(const DiceBattleTurnInfoDTO&) const = default;

    std::string serialize() const;
    bool parse(const std::string& text);  // false: invalid, and this object is cleared
};
