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

static constexpr int storyCharasOfSubCharas[] = {7, 11, 10, 9, 12, 8};

int AlbumService::convertToStoryCharaId(SubCharaType chara) { return storyCharasOfSubCharas[static_cast<int>(chara)]; }

SubCharaType AlbumService::convertToSubCharaType(int storyChara) {
    auto found = std::find(std::begin(storyCharasOfSubCharas), std::end(storyCharasOfSubCharas), storyChara);
    if (found != std::end(storyCharasOfSubCharas))
        return static_cast<SubCharaType>(found - std::begin(storyCharasOfSubCharas));
    engine::logError("Story character %d is no sub character", storyChara);
    return SubCharaType::Sixth;
}

std::string AlbumService::getDescription(int storyChara) {
    if (storyChara <= StoryCharaSeqDTO::lastOfParty) return rowOrBlank<CharaEntity>(storyChara).description;
    return rowOrBlank<SubCharaEntity>(idOf(convertToSubCharaType(storyChara))).description;
}

// ---- Clothes ----

// Whether a visitor wears these clothes, and the player owns or can buy the furniture that attracts that visitor.
static bool canVisitorBring(const ClothesEntity& clothes, const std::vector<VisitCharaEntity>& visits) {
    constexpr int ordinaryFurniture = 1;
    return std::any_of(visits.begin(), visits.end(), [&clothes](const VisitCharaEntity& visit) {
        if (visit.clothes_id != clothes.id) return false;
        auto furniture = furnishings()->getFurnitureDTO(visit.furniture_id);
        return furniture && game()->isUnlockedAppVer(*furniture) &&
               (furniture->ownedCount > 0 || furniture->type == ordinaryFurniture);
    });
}

std::vector<AlbumClothesInfo> AlbumService::getColothesInfoList(CharaType chara) const {
    const int id = idOf(chara);
    const int usual = rowOrBlank<CharaEntity>(id).default_clothes_id;
    const auto& visits = allRows<VisitCharaEntity>();

    std::vector<AlbumClothesInfo> owned, others;
    std::optional<AlbumClothesInfo> usualClothes;
    for (const ClothesEntity& clothes : allRows<ClothesEntity>()) {
        if (clothes.chara_id != id || !game()->isUnlockedAppVer(clothes)) continue;
        if (clothes.id == usual)
            usualClothes = {clothes, true, false};
        else if (auto* piece = game()->_playerClothesMap.find(clothes.id))
            owned.push_back({clothes, true, piece->isNew});
        else if (canVisitorBring(clothes, visits))
            others.push_back({clothes, false, false});
    }
    std::reverse(owned.begin(), owned.end());
    if (usualClothes) owned.push_back(*usualClothes);
    owned.insert(owned.end(), others.begin(), others.end());
    return owned;
}

void AlbumService::wearClothes(CharaType chara, int clothesId) {
    PartyChanges::dress(chara, clothesId);
    sugoroku()->acceptClothes(chara, clothesId);  // the way back may lead through the party's screen
}

// ---- Costumes ----

// The stories that the player has seen, by the kind that a costume's condition names. Each is the story's number and,
// where the condition names one, the phase that was reached.
using SeenStories = std::map<std::string, std::vector<std::vector<int>>>;

static SeenStories readSeenStories() {
    Transaction together;  // the file is opened once for all these tables
    SeenStories seen;
    auto read = [&seen]<class Row>(const char* kind, int Row::* story, auto... phase) {
        for (const Row& row : allRows<Row>()) seen[kind].push_back({row.*story, row.*phase...});
    };
    read("G", &PlayerGoalStoryEntity::destination_id, &PlayerGoalStoryEntity::reached_phase);
    read("GS", &PlayerGoalSpecialStoryEntity::story_id);
    read("C", &PlayerCharaStoryEntity::story_id);
    read("E", &PlayerEventStoryEntity::event_id, &PlayerEventStoryEntity::story_id);
    read("CA", &PlayerCasinoStoryEntity::story_id);
    read("L", &PlayerLimitedStoryEntity::id);
    for (const auto& row : allRows<PlayerCollaboEntity>())
        if (row.is_show_collabo_story) seen["CO"].push_back({row.collabo_id});
    together.commit();
    return seen;
}

// A condition "3,7" requires one of these stories; "12-3,14-1" requires one of them up to the given phase.
static bool isUnlocked(const AlbumCharaEntity& costume, const SeenStories& seen) {
    if (costume.unlock_story_type.empty()) return true;
    const auto stories = seen.find(costume.unlock_story_type);
    if (stories == seen.end()) return false;
    for (const std::string& condition : StringUtil::split(costume.unlock_story_id, ",")) {
        const auto wanted = StringUtil::split_int(condition, "-");
        for (const std::vector<int>& story : stories->second)
            if (wanted[0] > 0 && wanted[0] == story[0] && wanted.size() == story.size() &&
                wanted.back() <= story.back())
                return true;
    }
    return false;
}

std::vector<AlbumRealClothesInfo> AlbumService::getRealClothesList(int storyChara) const {
    const SeenStories seen = readSeenStories();
    std::map<int, bool> costumes;  // a costume may have several rows; any one unlocks it
    for (const AlbumCharaEntity& costume : openRows<AlbumCharaEntity>()) {
        if (costume.chara_id != storyChara) continue;
        if (isUnlocked(costume, seen))
            costumes[costume.clothes] = true;
        else if (!costume.hide)
            costumes.emplace(costume.clothes, false);
    }
    std::vector<AlbumRealClothesInfo> list;
    for (auto [clothes, isUnlocked] : costumes) list.push_back({clothes, isUnlocked, false});
    const AlbumRealClothesInfo placeholder{std::numeric_limits<int>::max(), false, true};
    if (storyChara <= StoryCharaSeqDTO::lastOfParty)
        list.resize(std::max(list.size(), static_cast<std::size_t>(getMaxRealClothesCount())), placeholder);
    return list;
}

int AlbumService::getMaxRealClothesCount() const {
    constexpr int bestDressed = 3;  // the character with the most costumes
    return static_cast<int>(
        rowsWhere<AlbumCharaEntity>([](const AlbumCharaEntity& row) { return row.chara_id == bestDressed; }).size());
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

std::vector<AlbumCharaDetail2ndEntity> AlbumService::getAlbumCharaDetailEntityList(int storyChara,
                                                                                   int clothesId) const {
    auto posesIn = [storyChara](int clothes) {
        return rowsWhere<AlbumCharaDetail2ndEntity>(
            [=](auto& row) { return row.chara_id == storyChara && row.clothes_id == clothes; });
    };
    constexpr int anyCostume = 0;
    auto own = posesIn(clothesId);
    return own.empty() ? posesIn(anyCostume) : own;
}

// ---- Voices and presents ----

std::vector<AlbumVoiceEntity> AlbumService::getAlbumVoiceEntityQueue(int storyChara, bool onlyUnlocked) const {
    const bool isForAll = !onlyUnlocked || storyChara > StoryCharaSeqDTO::lastOfParty;
    const int level = isForAll ? std::numeric_limits<int>::max() : game()->getPlayerCharaInfo(storyChara).trip_level;
    return rowsWhere<AlbumVoiceEntity>([=](auto& voice) {
        return voice.chara_id == storyChara && (voice.unlock_trip_level <= 0 || voice.unlock_trip_level <= level);
    });
}

std::vector<AlbumPresentInfo> AlbumService::getPresenetInfoList(CharaType chara) const {
    auto isHers = [id = idOf(chara)](auto& row) { return row.chara_id == id; };
    const auto received = rowsWhere<PlayerPresentEntity>(isHers);
    std::vector<AlbumPresentInfo> presents;
    for (const PresentEntity& present : rowsWhere<PresentEntity>(isHers))
        if (game()->hasFileOf(present))
            presents.push_back({present, std::any_of(received.begin(), received.end(),
                                                     [&present](auto& row) { return row.present_id == present.id; })});
    return presents;
}
