#include "Service/News/AnnounceService.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/News/PlayerAnnounceEntity.h"
#include "DataModel/News/PlayerPersonalAnnounceEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/GachaBaseEntity.h"
#include "DataModel/Shop/VirtualCoinBonusBaseEntity.h"
#include "Service/Game/CommonService.h"
#include "Service/OpenRows.h"
#include "Utils/MasterUtil.h"

static AnnounceDTO describe(const AnnounceEntity& row) {
    AnnounceDTO entry;
    static_cast<AnnounceEntity&>(entry) = row;
    if (auto* history = game()->_playerAnnounceMap.find(row.id)) {
        entry.isNew = history->isNew;
        entry.isNever = history->isNever;
    }
    int gacha = row.id_for_image;
    if (row.type == AnnounceService::EventAndGacha) {
        auto event = rowOrBlank<EventBaseEntity>(row.id_for_image);
        entry.eventBannerPath = "banner_l/" + event.banner_image;
        gacha = event.gacha_id;
    }
    if (row.type == AnnounceService::EventAndGacha || row.type == AnnounceService::Gacha)
        entry.gachaBannerPath = "banner_l/" + rowOrBlank<GachaBaseEntity>(gacha).image_path + ".png";
    return entry;
}

// Only a newer app has that gacha or event. An event that comes back as a new one may keep its old banner.
static bool isOfNewerApp(const AnnounceDTO& news) {
    auto isMissing = [](const std::string& banner) { return !banner.empty() && !engine::fileExists(banner); };
    if (isMissing(news.gachaBannerPath) || isMissing(news.eventBannerPath)) return true;
    return news.type == AnnounceService::EventAndGacha &&
           !game()->hasFileOf(rowOrBlank<EventBaseEntity>(news.id_for_image));
}

std::vector<AnnounceDTO> AnnounceService::getAnnounceInfoList() const {
    std::vector<AnnounceDTO> news;
    for (const AnnounceEntity& row : openRows<AnnounceEntity>()) news.push_back(describe(row));
    std::erase_if(news, isOfNewerApp);
    std::sort(news.begin(), news.end(), [](auto& a, auto& b) {
        std::int64_t first = PWUtils::MasterUtil::parceDate(a.list_date),
                     second = PWUtils::MasterUtil::parceDate(b.list_date);
        return first != second ? first > second : a.id > b.id;
    });
    return news;
}

void AnnounceService::setWatched(int id, bool never) {
    auto* history = game()->_playerAnnounceMap.find(id);
    if (!history || history->isNew || history->isNever != never) game()->_playerAnnounceMap.put({id, false, never});
}

// ---- Automatic popups ----

std::vector<AnnounceDTO> AnnounceService::popups(const std::set<int>& watched) const {
    if (!common()->isMainTutorialFinished()) return {};
    auto news = getAnnounceInfoList();
    std::erase_if(news, [&](auto& entry) {
        return !entry.is_startup_popup || entry.isNever || watched.contains(entry.id) || !isKnown(entry.type);
    });
    return news;
}

std::vector<AnnounceDTO> AnnounceService::getPopupAnnounceInfoQueue() const { return popups(_watched); }

std::vector<AnnounceDTO> AnnounceService::getPopupAnnounceInShopSceneInfoQueue() const {
    std::set<int> ofCoinBonuses;
    for (const auto& bonus : allRows<VirtualCoinBonusBaseEntity>()) ofCoinBonuses.insert(bonus.announce_id);
    auto news = popups(_watchedInShop);
    std::erase_if(news, [&](auto& entry) { return !ofCoinBonuses.contains(entry.id); });
    return news;
}

// ---- Personal announcements ----

std::vector<PersonalAnnounceEntity> AnnounceService::getPersonalAnnounceInfo() const {
    if (!game()->getCommonSvc()->isMainTutorialFinished()) return {};
    std::set<int> shown;
    for (const auto& row : allRows<PlayerPersonalAnnounceEntity>()) shown.insert(row.id);
    return openRowsWhere<PersonalAnnounceEntity>(
        [&, sid = game()->getSID()](auto& letter) { return letter.sid == sid && !shown.contains(letter.id); });
}

void AnnounceService::saveDisplayedPersonalAnnounce(int id) {
    PlayerDAO<PlayerPersonalAnnounceEntity>::getInstance()->addRecord(id);
}
