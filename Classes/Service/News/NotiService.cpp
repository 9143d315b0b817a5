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

// The "new story" flags of the six characters.
static constexpr int PlayerNotiEntity::* storyMarks[] = {
    &PlayerNotiEntity::has_new_chara_story_1, &PlayerNotiEntity::has_new_chara_story_2,
    &PlayerNotiEntity::has_new_chara_story_3, &PlayerNotiEntity::has_new_chara_story_4,
    &PlayerNotiEntity::has_new_chara_story_5, &PlayerNotiEntity::has_new_chara_story_6};

bool NotiService::init() {
    _marks.id = 1;
    PlayerDAO<PlayerNotiEntity>::getInstance()->getEntityDataById(1, _marks);
    return true;
}

void NotiService::save() { PlayerDAO<PlayerNotiEntity>::getInstance()->updateData(_marks); }

void NotiService::updateGiftNewStatus(bool isNew) {
    _marks.has_new_gift = isNew;
    save();
    engine::dispatchEvent(GameEvent::updateMenuNewIcon);
}

bool NotiService::hasNewCharaStoryInfo(CharaType chara) const { return _marks.*storyMarks[static_cast<int>(chara)]; }

bool NotiService::hasNewCharaStoryInfo() const {
    return std::any_of(std::begin(storyMarks), std::end(storyMarks), [this](auto mark) { return _marks.*mark != 0; });
}

void NotiService::updateCharaStoryNewStatus(bool isNew, int characterId) {
    if (characterId < 1 || characterId > static_cast<int>(std::size(storyMarks))) return;
    _marks.*storyMarks[static_cast<int>(charaOf(characterId))] = isNew;
    save();
}

bool NotiService::hasNewArInfo() const { return !player().has_used_ar; }
void NotiService::updateArStatus(bool isUsed) { player().has_used_ar = isUsed; }

bool NotiService::hasNewClothesInfo(CharaType chara) const {
    auto clothes = game()->getAlbumSvc()->getColothesInfoList(chara);
    return std::any_of(clothes.begin(), clothes.end(), [](auto& piece) { return piece.isOwned && piece.isNew; });
}

// Only the party counts: the badge leads to the character selection, which dresses nobody else.
bool NotiService::hasNewClothesInfo() const {
    return std::ranges::any_of(sugoroku()->getTravellers(), [this](int id) { return hasNewClothesInfo(charaOf(id)); });
}

static int getUnlockRealClothesCount(int storyChara) {
    auto clothes = game()->getAlbumSvc()->getRealClothesList(storyChara);
    return static_cast<int>(
        std::count_if(clothes.begin(), clothes.end(), [](auto& piece) { return piece.isUnlocked; }));
}

bool NotiService::hasNewRealClothesInfo(int storyChara) const {
    constexpr int usual = 1;  // what everybody has from the start is no news
    auto seen = rowById<PlayerAlbumCharaEntity>(storyChara);
    return seen && std::max(seen->unlock_clothes_count, usual) < getUnlockRealClothesCount(storyChara);
}

void NotiService::updateRealClothesNewStatus(int storyChara) {
    auto seen = rowById<PlayerAlbumCharaEntity>(storyChara);
    if (!seen) return;
    seen->unlock_clothes_count = getUnlockRealClothesCount(storyChara);
    PlayerDAO<PlayerAlbumCharaEntity>::getInstance()->updateData(*seen);
}

bool NotiService::hasNewShopInfo() const {
    if (game()->getGachaSvc()->hasUnseenDraw()) return true;
    auto gachas = game()->getGachaSvc()->getActiveGachaList();
    return std::any_of(gachas.begin(), gachas.end(), [](auto& gacha) {
        auto* history = game()->_playerGachaHistoryMap.find(gacha.id);
        return !history || history->isNew;
    });
}

bool NotiService::hasNewAnnounceInfo() const {
    auto news = game()->getAnnounceSvc()->getAnnounceInfoList();
    return std::any_of(news.begin(), news.end(), [](auto& entry) { return entry.isNew; });
}
