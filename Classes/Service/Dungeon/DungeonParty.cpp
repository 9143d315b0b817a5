// The part of DungeonService for the party: who is in it, and how strong it is.
#include "DataModel/Dungeon/DungeonClothesEffectEntity.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Dungeon/DungeonPartyLevelEntity.h"
#include "DataModel/Game/PlayerActionLogEntity.h"
#include "DataModel/Rows.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/OpenRows.h"
#include "Utils/StringUtil.h"

static constexpr int charaCount = idOf(CharaType::Sixth);

// ---- Membership ----

std::vector<CharaType> DungeonService::parseCharas(const std::string& list) {
    std::vector<CharaType> charas;
    for (int number : PWUtils::StringUtil::split_int(list, ","))
        if (number >= 1 && number <= charaCount) charas.push_back(charaOf(number));
    return charas;
}

bool DungeonService::canCharaJoinParty(int eventId, CharaType chara) const {
    return events()->getProgress(eventId).isInParty(chara);
}

// A boss may hold characters captive until the party beats it. This finds the first one who is not free yet.
std::optional<DungeonService::Captive> DungeonService::getCaptive(int eventId) const {
    const DungeonMapEntity floor = getCurrMapInfo(eventId);
    const std::vector<CharaType> captives = parseCharas(floor.rescue_chara_id);
    const std::vector<int> clothesIds = PWUtils::StringUtil::split_int(floor.rescue_chara_clothes_id, ",");
    for (std::size_t i = 0; i < captives.size(); ++i) {
        const bool isFree = events()->getProgress(eventId).isInParty(captives[i]);  // freed captives join the party
        if (isFree) continue;
        const int clothesId = i < clothesIds.size() ? clothesIds[i] : 0;
        return Captive{.chara = captives[i], .clothesId = clothesId};
    }
    return std::nullopt;
}

// can_join_party_flags has a flag for each character, and the first character's comes last: with "000101", the
// characters 1 and 3 are in the party.
void DungeonService::setCharaJoinPartyFlags(int eventId, CharaType chara, bool isInParty) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    std::string flags;
    for (int id = charaCount; id >= 1; --id) {
        const bool wasInParty = progress.isInParty(charaOf(id));
        const bool isSet = id == idOf(chara) ? isInParty : wasInParty;
        flags += isSet ? '1' : '0';
    }
    progress.can_join_party_flags = flags;
    game()->savePlayerData();
}

void DungeonService::initPlayerEventCharaListInFirstDungeon(int eventId) {
    const DungeonBaseEntity dungeon = getBaseInfo(eventId).value_or(DungeonBaseEntity());
    for (CharaType chara : parseCharas(dungeon.init_chara_id)) {
        const bool isInParty = events()->getProgress(eventId).isInParty(chara);
        if (!isInParty) setCharaJoinPartyFlags(eventId, chara, /*isInParty=*/true);
    }
}

// Older saves may lack characters whom the party has already freed.
void DungeonService::fixCaravan(int eventId) {
    initPlayerEventCharaListInFirstDungeon(eventId);  // adds those who are in the party from the start
    const int currentFloor = events()->getProgress(eventId).floor_count;
    // The party has beaten the bosses of all lower floors, so their captives should be in the party, too. Maps with
    // floor 0 are used for several floors.
    for (const DungeonMapEntity& map : allRows<DungeonMapEntity>()) {
        const bool isLowerFloor = map.event_id == eventId && map.floor >= 1 && map.floor < currentFloor;
        if (!isLowerFloor) continue;
        for (CharaType chara : parseCharas(map.rescue_chara_id)) {
            const bool isInParty = events()->getProgress(eventId).isInParty(chara);
            if (isInParty) continue;
            setCharaJoinPartyFlags(eventId, chara, /*isInParty=*/true);
            CommonService::addActionLog(PlayerActionLogEntity::CaravanFixed, eventId, idOf(chara));
        }
    }
}

// ---- Strength ----

// The party's level at this total of experience, and how far it is on the way to the next level. Each event item that
// the player has collected brings 1 experience.
static DungeonPartyParameterDTO levelAt(int totalExperience) {
    DungeonPartyParameterDTO party;
    party.level = 1;
    int experienceLeft = totalExperience;
    // Within a range of levels, each new level needs the same experience (range.exp).
    for (const DungeonPartyLevelEntity& range : allRows<DungeonPartyLevelEntity>()) {
        for (int step = range.target_level_start; step <= range.target_level_end; ++step) {
            const bool isEnoughForNextLevel = experienceLeft >= range.exp;
            if (!isEnoughForNextLevel) {
                party.totalExpToNextLevel = range.exp;         // from the start of this level to the next
                party.anotherExpToNextLevel = experienceLeft;  // despite its name, what the party has of that
                return party;
            }
            experienceLeft -= range.exp;
            // Known quirk: the last step of the first range costs experience, but brings no new level. A range from
            // level 1 to 10 has 10 steps, and the party, which begins with level 1, is at level 10 after 9 of them. In
            // the master data, the first range is level 1 alone, and costs nothing.
            if (party.level < range.target_level_end) ++party.level;
        }
    }
    return party;  // the party has the highest level, so the experience for the next level stays 0
}

// How strong the party is in battles. `experience`: how many event items it has.
DungeonPartyParameterDTO DungeonService::getPartyParameter(int eventId, int experience) const {
    const DungeonParamEntity& rules = game()->getDungeonParam();
    DungeonPartyParameterDTO party = levelAt(experience);  // sets only the level and what the next one needs
    party.atkBase = party.level * rules.party_atk_base;
    party.maxHpBase = party.level * rules.party_hp_base;
    for (int id = 1; id <= charaCount; ++id) {
        // Characters who are not in the party have no bonus.
        DungeonBonusParameter bonus = getPartyBonusParameter(eventId, charaOf(id));
        party.atkBonusPer += bonus.atkBonusPer;
        party.hpBonus += bonus.hpBonus;
    }
    return party;
}

DungeonBonusParameter DungeonService::getPartyBonusParameter(int eventId, CharaType chara) const {
    if (!events()->getProgress(eventId).isInParty(chara)) return {};
    for (const PlayerEventCharaEntity& member : events()->getPlayerEventCharaInfo())
        if (member.id == idOf(chara)) return getClothesBonusParameter(eventId, member.clothes_id);
    return {};
}

DungeonBonusParameter DungeonService::getClothesBonusParameter(int eventId, int clothesId) const {
    for (const DungeonClothesEffectEntity& effect : openRows<DungeonClothesEffectEntity>())
        if (effect.event_id == eventId && effect.clothes_id == clothesId)
            return {effect.atk_bonus_per, effect.hp_bonus};
    return {};
}

bool DungeonService::canBringPartyLevelUp(int eventId) const {
    const PlayerEventEntity* progress = events()->getPlayerEventInfo(eventId);
    if (!progress || !progress->prev_item_count) return false;
    return levelAt(*progress->prev_item_count).level < levelAt(progress->item_count).level;
}

double DungeonService::getExpPercent(int eventId) const {
    const DungeonPartyParameterDTO party = levelAt(events()->getProgress(eventId).item_count);
    const bool isAtHighestLevel = party.totalExpToNextLevel == 0;
    if (isAtHighestLevel) return 100;
    return 100.0 * party.anotherExpToNextLevel / party.totalExpToNextLevel;
}
