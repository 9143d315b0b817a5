#include "Service/Album/AlbumService.h"
#include "DataModel/Album/AlbumCharaEntity.h"
#include "DataModel/Album/PlayerAlbumCharaEntity.h"
#include "DataModel/Casino/PlayerCasinoStoryEntity.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/PlayerCollaboEntity.h"
#include "DataModel/Event/PlayerEventStoryEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Room/PlayerPresentEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/PlayerCharaStoryEntity.h"
#include "DataModel/Story/PlayerGoalSpecialStoryEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "DataModel/Story/PlayerLimitedStoryEntity.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Service/Board/SugorokuService.h"
#include "Service/OpenRows.h"
#include "Service/Party/PartyChanges.h"
#include "Service/Room/FurnitureService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Log.h"
#include <limits>

using namespace PWUtils;

// ---- Character numbers ----

// In the order of SubCharaType.
static constexpr int storyCharasOfSubCharas[] = {7, 11, 10, 9, 12, 8};

int AlbumService::convertToStoryCharaId(SubCharaType chara) { return storyCharasOfSubCharas[static_cast<int>(chara)]; }

SubCharaType AlbumService::convertToSubCharaType(int storyChara) {
    for (std::size_t type = 0; type < std::size(storyCharasOfSubCharas); ++type)
        if (storyCharasOfSubCharas[type] == storyChara) return static_cast<SubCharaType>(type);
    engine::logError("Story character %d is no sub character", storyChara);
    return SubCharaType::Sixth;
}

std::string AlbumService::getDescription(int storyChara) {
    if (storyChara <= StoryCharaSeqDTO::lastOfParty) return rowOrBlank<CharaEntity>(storyChara).description;
    return rowOrBlank<SubCharaEntity>(idOf(convertToSubCharaType(storyChara))).description;
}

// ---- Clothes ----

// The player can get some clothes only from a visitor of their room. Each visitor is attracted by a certain piece of
// furniture, which the player must own, or be able to buy.
static bool canVisitorBring(const ClothesEntity& clothes, const std::vector<VisitCharaEntity>& visits) {
    constexpr int soldInShop = 1;
    for (const VisitCharaEntity& visit : visits) {
        if (visit.clothes_id != clothes.id) continue;
        const auto furniture = furnishings()->getFurnitureDTO(visit.furniture_id);
        const bool isKnownToApp = furniture && game()->isUnlockedAppVer(*furniture);
        if (!isKnownToApp) continue;
        const bool isOwned = furniture->ownedCount > 0, canBuy = furniture->type == soldInShop;
        if (isOwned || canBuy) return true;
    }
    return false;
}

// The clothes on a character's page of the album: first the player's own, beginning with the latest, then the
// character's usual clothes, and at last those that a visitor may still bring.
std::vector<AlbumClothesInfo> AlbumService::getColothesInfoList(CharaType chara) const {
    const int charaId = idOf(chara);
    const int usualClothesId = rowOrBlank<CharaEntity>(charaId).default_clothes_id;
    const auto& visits = allRows<VisitCharaEntity>();

    std::vector<AlbumClothesInfo> owned, usual, obtainable;
    for (const ClothesEntity& clothes : allRows<ClothesEntity>()) {
        if (clothes.chara_id != charaId) continue;
        if (!game()->isUnlockedAppVer(clothes)) continue;
        const auto* ownedClothes = game()->_playerClothesMap.find(clothes.id);
        if (clothes.id == usualClothesId)
            usual.push_back({clothes, /*isOwned=*/true, /*isNew=*/false});
        else if (ownedClothes)
            owned.push_back({clothes, /*isOwned=*/true, ownedClothes->isNew});
        else if (canVisitorBring(clothes, visits))
            obtainable.push_back({clothes, /*isOwned=*/false, /*isNew=*/false});
    }
    std::vector<AlbumClothesInfo> list(owned.rbegin(), owned.rend());  // reversed: the latest first
    list.insert(list.end(), usual.begin(), usual.end());
    list.insert(list.end(), obtainable.begin(), obtainable.end());
    return list;
}

void AlbumService::wearClothes(CharaType chara, int clothesId) {
    PartyChanges::dress(chara, clothesId);
    // Otherwise, an undo in the character selection would bring the old clothes back.
    sugoroku()->setClothesInUndoCopies(chara, clothesId);
}

// ---- Costumes ----

// `id`: of the town, event or collaboration, or else of the story itself. `number`: which of the town's or event's
// stories this is.
struct SeenStory {
    int id;
    std::optional<int> number = {};
};
using SeenStories = std::map<std::string, std::vector<SeenStory>>;  // by the code for the type of story

// Reads from the save which stories the player has seen, as some costumes in the album are unlocked by a certain story.
// The codes are those of the costume's column unlock_story_type. Towns ("G") and events ("E") have several stories: for
// these, `id` is the town or event, and `number` its story. For all others, `id` is the story itself or, for "CO", the
// collaboration, which has only one.
static SeenStories readSeenStories() {
    Transaction transaction;  // opens the save's file once for all these tables
    SeenStories seen;
    for (const auto& row : allRows<PlayerGoalStoryEntity>())  // one row for each town: the latest story seen there
        seen["G"].push_back({.id = row.destination_id, .number = row.reached_phase});
    for (const auto& row : allRows<PlayerGoalSpecialStoryEntity>()) seen["GS"].push_back({.id = row.story_id});
    for (const auto& row : allRows<PlayerCharaStoryEntity>()) seen["C"].push_back({.id = row.story_id});
    for (const auto& row : allRows<PlayerEventStoryEntity>())
        seen["E"].push_back({.id = row.event_id, .number = row.story_id});
    for (const auto& row : allRows<PlayerCasinoStoryEntity>()) seen["CA"].push_back({.id = row.story_id});
    for (const auto& row : allRows<PlayerLimitedStoryEntity>()) seen["L"].push_back({.id = row.id});
    for (const auto& row : allRows<PlayerCollaboEntity>())
        if (row.is_show_collabo_story) seen["CO"].push_back({.id = row.collabo_id});
    transaction.commit();
    return seen;
}

// A later story of the same town or event counts, too. `required` is {3} for story 3, or {12, 2} for the second story
// of town 12.
static bool isRequiredStory(const std::vector<int>& required, const SeenStory& seen) {
    const bool isSameId = required[0] > 0 && required[0] == seen.id;
    if (!seen.number) return isSameId && required.size() == 1;
    return isSameId && required.size() == 2 && required[1] <= *seen.number;
}

// Whether the player has seen a story that unlocks the costume. One of those in the column unlock_story_id is enough:
// "3,7" means story 3 or 7, and "12-3,14-1" means the third story of town 12, or the first story of town 14.
static bool isUnlocked(const AlbumCharaEntity& costume, const SeenStories& seen) {
    if (costume.unlock_story_type.empty()) return true;
    const auto storiesOfType = seen.find(costume.unlock_story_type);
    if (storiesOfType == seen.end()) return false;
    for (const std::string& condition : StringUtil::split(costume.unlock_story_id, ",")) {
        const std::vector<int> required = StringUtil::split_int(condition, "-");
        for (const SeenStory& story : storiesOfType->second)
            if (isRequiredStory(required, story)) return true;
    }
    return false;
}

// The costumes that the album shows for a character. By the costume's id: whether it is unlocked.
static std::map<int, bool> findShownCostumes(int storyChara) {
    const SeenStories seen = readSeenStories();
    std::map<int, bool> costumes;
    // If a costume has several rows, one fulfilled condition is enough.
    for (const AlbumCharaEntity& row : openRows<AlbumCharaEntity>()) {
        if (row.chara_id != storyChara) continue;
        const bool isFulfilled = isUnlocked(row, seen);
        const bool isHidden = row.hide && !isFulfilled;
        if (!isHidden) costumes[row.clothes] |= isFulfilled;
    }
    return costumes;
}

// The album's cards for choosing the character's costume.
std::vector<AlbumRealClothesInfo> AlbumService::getRealClothesList(int storyChara) const {
    std::vector<AlbumRealClothesInfo> list;
    for (auto [clothesId, isUnlocked] : findShownCostumes(storyChara))
        list.push_back({clothesId, isUnlocked, /*isPlaceholder=*/false});

    const bool isInParty = storyChara <= StoryCharaSeqDTO::lastOfParty;
    if (!isInParty) return list;
    // All of the party's characters have the same number of cards, so those with fewer costumes also get blank cards.
    constexpr int unusedId = std::numeric_limits<int>::max();
    const AlbumRealClothesInfo placeholder{unusedId, /*isUnlocked=*/false, /*isPlaceholder=*/true};
    const auto cardCount = static_cast<std::size_t>(getMaxRealClothesCount());
    if (list.size() < cardCount) list.resize(cardCount, placeholder);
    return list;
}

int AlbumService::getMaxRealClothesCount() const {
    constexpr int charaWithMostCostumes = 3;
    return static_cast<int>(
        std::ranges::count(allRows<AlbumCharaEntity>(), charaWithMostCostumes, &AlbumCharaEntity::chara_id));
}

std::string AlbumService::getRealClothesLockText(int storyChara, int clothesId) const {
    auto rows =
        rowsWhere<AlbumCharaEntity>([=](auto& row) { return row.chara_id == storyChara && row.clothes == clothesId; });
    return rows.empty() ? "" : rows.front().unlock_text;
}

int AlbumService::getCurrRealClothesId(int storyChara) const {
    constexpr int firstCostume = 1;
    auto page = rowById<PlayerAlbumCharaEntity>(storyChara);
    return page ? page->clothes_id : firstCostume;
}

void AlbumService::updateRealClothes(int storyChara, int clothesId) {
    auto page = rowById<PlayerAlbumCharaEntity>(storyChara);
    if (!page) return;
    page->clothes_id = clothesId;
    PlayerDAO<PlayerAlbumCharaEntity>::getInstance()->updateData(*page);
}

// The poses in which the album can show a character. A costume without poses of its own uses those for any costume.
std::vector<AlbumCharaDetail2ndEntity> AlbumService::getAlbumCharaDetailEntityList(int storyChara,
                                                                                   int clothesId) const {
    auto getPoses = [storyChara](int costumeId) {
        return rowsWhere<AlbumCharaDetail2ndEntity>(
            [=](auto& pose) { return pose.chara_id == storyChara && pose.clothes_id == costumeId; });
    };
    constexpr int anyCostume = 0;
    const auto ownPoses = getPoses(clothesId);
    return ownPoses.empty() ? getPoses(anyCostume) : ownPoses;
}

// ---- Voices and presents ----

std::vector<AlbumVoiceEntity> AlbumService::getAlbumVoiceEntityQueue(int storyChara, bool onlyUnlocked) const {
    const bool isInParty = storyChara <= StoryCharaSeqDTO::lastOfParty;
    int highestLevel = std::numeric_limits<int>::max();
    if (onlyUnlocked && isInParty)  // all voices of characters outside the party are unlocked
        highestLevel = game()->getPlayerCharaInfo(storyChara).trip_level;
    return rowsWhere<AlbumVoiceEntity>([=](const AlbumVoiceEntity& voice) {
        return voice.chara_id == storyChara && voice.unlock_trip_level <= highestLevel;
    });
}

// What the character gives to a player whom it loves. The album also shows the presents that are still missing.
std::vector<AlbumPresentInfo> AlbumService::getPresenetInfoList(CharaType chara) const {
    auto isOfChara = [charaId = idOf(chara)](const auto& row) { return row.chara_id == charaId; };
    const auto received = rowsWhere<PlayerPresentEntity>(isOfChara);
    std::vector<AlbumPresentInfo> presents;
    for (const PresentEntity& present : rowsWhere<PresentEntity>(isOfChara)) {
        if (!game()->hasFileOf(present)) continue;  // only a newer app can show this present
        const bool isReceived = std::ranges::count(received, present.id, &PlayerPresentEntity::present_id) > 0;
        presents.push_back({present, isReceived});
    }
    return presents;
}
