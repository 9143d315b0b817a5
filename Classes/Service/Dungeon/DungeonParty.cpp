// DungeonService: who is in the party, and how strong it is.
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

static constexpr int mainCharas = idOf(CharaType::Sixth);

// ---- Membership ----

// Parses a list of character ids from the master data, such as "1,3".
std::vector<CharaType> DungeonService::parseCharas(const std::string& list) {
    std::vector<CharaType> charas;
    for (int number : PWUtils::StringUtil::split_int(list, ","))
        if (number >= 1 && number <= mainCharas) charas.push_back(charaOf(number));
    return charas;
}

bool DungeonService::canCharaJoinParty(int eventId, CharaType chara) const {
    return events()->getProgress(eventId).canJoinParty(static_cast<std::size_t>(chara));
}

std::optional<std::pair<CharaType, int>> DungeonService::getCurrRescueChara(int eventId) const {
    DungeonMapEntity floor = getCurrMapInfo(eventId);
    auto charas = parseCharas(floor.rescue_chara_id);
    auto clothes = PWUtils::StringUtil::split_int(floor.rescue_chara_clothes_id, ",");
    for (std::size_t i = 0; i < charas.size(); ++i)
        if (!canCharaJoinParty(eventId, charas[i])) return std::pair(charas[i], i < clothes.size() ? clothes[i] : 0);
    return std::nullopt;
}

void DungeonService::setCharaJoinPartyFlags(int eventId, CharaType chara, bool isInParty) {
    PlayerEventEntity& progress = events()->getProgress(eventId);
    std::string flags;
    for (int id = mainCharas; id >= 1; --id)
        flags += (id == idOf(chara) ? isInParty : canCharaJoinParty(eventId, charaOf(id))) ? '1' : '0';
    progress.can_join_party_flags = flags;
    game()->savePlayerData();
}

void DungeonService::initPlayerEventCharaListInFirstDungeon(int eventId) {
    for (CharaType chara : parseCharas(getBaseInfo(eventId).value_or(DungeonBaseEntity()).init_chara_id))
        if (!canCharaJoinParty(eventId, chara)) setCharaJoinPartyFlags(eventId, chara, true);
}

void DungeonService::fixCaravan(int eventId) {
    initPlayerEventCharaListInFirstDungeon(eventId);
    int floor = events()->getProgress(eventId).floor_count;
    for (const DungeonMapEntity& map : allRows<DungeonMapEntity>()) {
        if (map.event_id != eventId || map.floor < 1 || map.floor >= floor) continue;
        for (CharaType chara : parseCharas(map.rescue_chara_id)) {
            if (canCharaJoinParty(eventId, chara)) continue;
            setCharaJoinPartyFlags(eventId, chara, true);
            CommonService::addActionLog(PlayerActionLogEntity::CaravanFixed, eventId, idOf(chara));
        }
    }
}

// ---- Strength ----

static DungeonPartyParameterDTO levelAt(int experience) {
    DungeonPartyParameterDTO party;
    party.level = 1;
    for (const DungeonPartyLevelEntity& range : allRows<DungeonPartyLevelEntity>())
        for (int step = range.target_level_start; step <= range.target_level_end; ++step) {
            if (experience < range.exp) {
                party.totalExpToNextLevel = range.exp;
                party.anotherExpToNextLevel = experience;
                return party;
            }
            experience -= range.exp;
            // The last step of a range costs experience, but the level rises only with the first step of the next
            // range.
            if (party.level < range.target_level_end) ++party.level;
        }
    return party;
}

DungeonPartyParameterDTO DungeonService::getPartyParameter(int eventId, int experience) const {
    const DungeonParamEntity& rules = game()->getDungeonParam();
    DungeonPartyParameterDTO party = levelAt(experience);
    party.atkBase = party.level * rules.party_atk_base;
    party.maxHpBase = party.level * rules.party_hp_base;
    for (int id = 1; id <= mainCharas; ++id) {
        DungeonBonusParameter bonus = getPartyBonusParameter(eventId, charaOf(id));
        party.atkBonusPer += bonus.atkBonusPer;
        party.hpBonus += bonus.hpBonus;
    }
    return party;
}

DungeonBonusParameter DungeonService::getPartyBonusParameter(int eventId, CharaType chara) const {
    if (!canCharaJoinParty(eventId, chara)) return {};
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
    return progress && progress->prev_item_count &&
           levelAt(*progress->prev_item_count).level < levelAt(progress->item_count).level;
}

double DungeonService::getExpPercent(int eventId) const {
    DungeonPartyParameterDTO party = levelAt(events()->getProgress(eventId).item_count);
    if (party.totalExpToNextLevel == 0) return 100;
    return 100.0 * party.anotherExpToNextLevel / party.totalExpToNextLevel;
}
