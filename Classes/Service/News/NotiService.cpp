#include "Service/News/NotiService.h"
#include "DataModel/Album/PlayerAlbumCharaEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/News/AnnounceService.h"
#include "Service/Shop/GachaService.h"
#include "engine/base/Events.h"

// In the order of CharaType.
static constexpr int PlayerNotiEntity::* newStoryFlags[] = {
    &PlayerNotiEntity::has_new_chara_story_1, &PlayerNotiEntity::has_new_chara_story_2,
    &PlayerNotiEntity::has_new_chara_story_3, &PlayerNotiEntity::has_new_chara_story_4,
    &PlayerNotiEntity::has_new_chara_story_5, &PlayerNotiEntity::has_new_chara_story_6};

bool NotiService::init() {
    constexpr int onlyRow = 1;
    _badges.id = onlyRow;
    PlayerDAO<PlayerNotiEntity>::getInstance()->getEntityDataById(onlyRow, _badges);
    return true;
}

void NotiService::save() { PlayerDAO<PlayerNotiEntity>::getInstance()->updateData(_badges); }

void NotiService::updateGiftNewStatus(bool isNew) {
    _badges.has_new_gift = isNew;
    save();
    engine::dispatchEvent(GameEvent::updateMenuNewIcon);
}

bool NotiService::hasNewCharaStoryInfo(CharaType chara) const {
    return _badges.*newStoryFlags[static_cast<int>(chara)];
}

bool NotiService::hasNewCharaStoryInfo() const {
    return std::any_of(std::begin(newStoryFlags), std::end(newStoryFlags),
                       [this](auto flag) { return _badges.*flag != 0; });
}

void NotiService::updateCharaStoryNewStatus(bool isNew, int characterId) {
    const bool canHaveStories = characterId >= 1 && characterId <= std::ssize(newStoryFlags);
    if (!canHaveStories) return;
    _badges.*newStoryFlags[static_cast<int>(charaOf(characterId))] = isNew;
    save();
}

bool NotiService::hasNewArInfo() const { return !player().has_used_ar; }
void NotiService::updateArStatus(bool isUsed) { player().has_used_ar = isUsed; }

bool NotiService::hasNewClothesInfo(CharaType chara) const {
    auto clothes = game()->getAlbumSvc()->getColothesInfoList(chara);
    return std::any_of(clothes.begin(), clothes.end(), [](auto& piece) { return piece.isOwned && piece.isNew; });
}

// The menu shows this badge at the character selection, where only those who travel can change their clothes.
bool NotiService::hasNewClothesInfo() const {
    return std::ranges::any_of(sugoroku()->getTravellingIds(),
                               [this](int id) { return hasNewClothesInfo(charaOf(id)); });
}

static int getUnlockRealClothesCount(int storyChara) {
    const auto costumes = game()->getAlbumSvc()->getRealClothesList(storyChara);
    return static_cast<int>(std::ranges::count(costumes, true, &AlbumRealClothesInfo::isUnlocked));
}

bool NotiService::hasNewRealClothesInfo(int storyChara) const {
    constexpr int countAtStart = 1;  // the first costume is never new
    const auto albumPage = rowById<PlayerAlbumCharaEntity>(storyChara);
    if (!albumPage) return false;
    const int seenCount = std::max(albumPage->unlock_clothes_count, countAtStart);
    return seenCount < getUnlockRealClothesCount(storyChara);
}

void NotiService::updateRealClothesNewStatus(int storyChara) {
    auto albumPage = rowById<PlayerAlbumCharaEntity>(storyChara);
    if (!albumPage) return;
    albumPage->unlock_clothes_count = getUnlockRealClothesCount(storyChara);
    PlayerDAO<PlayerAlbumCharaEntity>::getInstance()->updateData(*albumPage);
}

// Whether the menu marks the shop as "new".
bool NotiService::hasNewShopInfo() const {
    if (game()->getGachaSvc()->hasUnseenDraw()) return true;  // a draw that was paid for, but never shown
    const auto gachas = game()->getGachaSvc()->getActiveGachaList();
    return std::ranges::any_of(gachas, [](const auto& gacha) {
        const auto* history = game()->_playerGachaHistoryMap.find(gacha.id);
        const bool wasSeen = history && !history->isNew;
        return !wasSeen;
    });
}

bool NotiService::hasNewAnnounceInfo() const {
    auto news = game()->getAnnounceSvc()->getAnnounceInfoList();
    return std::any_of(news.begin(), news.end(), [](auto& entry) { return entry.isNew; });
}
