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

static std::string getGachaBannerPath(int gachaId) {
    return "banner_l/" + rowOrBlank<GachaBaseEntity>(gachaId).image_path + ".png";
}

static AnnounceDTO makeListEntry(const AnnounceEntity& news) {
    const auto* history = game()->_playerAnnounceMap.find(news.id);
    const bool isNew = !history || history->isNew;
    const bool isNever = history && history->isNever;  // the player has turned off its popup
    const int announcedId = news.id_for_image;         // of the event or gacha
    std::string gachaBanner, eventBanner;
    if (news.type == AnnounceService::EventAndGacha) {
        const auto event = rowOrBlank<EventBaseEntity>(announcedId);
        eventBanner = "banner_l/" + event.banner_image;
        gachaBanner = getGachaBannerPath(event.gacha_id);
    } else if (news.type == AnnounceService::Gacha) {
        gachaBanner = getGachaBannerPath(announcedId);
    }
    return {news, isNew, isNever, gachaBanner, eventBanner};
}

// Whether the news tells of an event or gacha that needs a newer version of the app, as this one lacks its pictures.
// The player does not see such news.
static bool isOfNewerApp(const AnnounceDTO& news) {
    auto isMissing = [](const std::string& banner) { return !banner.empty() && !engine::fileExists(banner); };
    if (isMissing(news.gachaBannerPath) || isMissing(news.eventBannerPath)) return true;
    if (news.type != AnnounceService::EventAndGacha) return false;
    // For an event, the banners are not enough, as it may use those of an old event. So the pictures of its board are
    // checked, too.
    const auto event = rowOrBlank<EventBaseEntity>(/*id=*/news.id_for_image);  // despite its name, the event's id
    return !game()->hasFileOf(event);
}

std::vector<AnnounceDTO> AnnounceService::getAnnounceInfoList() const {
    std::vector<AnnounceDTO> news;
    for (const AnnounceEntity& row : openRows<AnnounceEntity>()) news.push_back(makeListEntry(row));
    std::erase_if(news, isOfNewerApp);
    std::sort(news.begin(), news.end(), [](const AnnounceDTO& a, const AnnounceDTO& b) {
        const std::int64_t dateA = PWUtils::MasterUtil::parceDate(a.list_date);
        const std::int64_t dateB = PWUtils::MasterUtil::parceDate(b.list_date);
        const bool isSameDate = dateA == dateB;
        return isSameDate ? a.id > b.id : dateA > dateB;
    });
    return news;
}

void AnnounceService::setWatched(int id, bool never) {
    const auto* stored = game()->_playerAnnounceMap.find(id);
    const bool isUpToDate = stored && !stored->isNew && stored->isNever == never;
    if (!isUpToDate) game()->_playerAnnounceMap.put({id, /*isNew=*/false, never});
}

// ---- Automatic popups ----

// Some announcements pop up by themselves, on the board and in the shop. `watched`: those that have done so there.
std::vector<AnnounceDTO> AnnounceService::popups(const std::set<int>& watched) const {
    if (!common()->isMainTutorialFinished()) return {};
    std::vector<AnnounceDTO> news;
    for (const AnnounceDTO& entry : getAnnounceInfoList()) {
        const bool isUnwanted = entry.isNever;  // the player has ticked "never show this again"
        const bool hasPoppedUp = watched.contains(entry.id);
        if (entry.is_startup_popup && isKnown(entry.type) && !isUnwanted && !hasPoppedUp) news.push_back(entry);
    }
    return news;
}

std::vector<AnnounceDTO> AnnounceService::getPopupAnnounceInfoQueue() const { return popups(_watched); }

// In the shop, only announcements of bonuses for buying coins pop up.
std::vector<AnnounceDTO> AnnounceService::getPopupAnnounceInShopSceneInfoQueue() const {
    std::set<int> coinBonusNews;
    for (const auto& bonus : allRows<VirtualCoinBonusBaseEntity>()) coinBonusNews.insert(bonus.announce_id);
    auto news = popups(_watchedInShop);
    std::erase_if(news, [&](const AnnounceDTO& entry) { return !coinBonusNews.contains(entry.id); });
    return news;
}

// ---- Personal announcements ----

std::vector<PersonalAnnounceEntity> AnnounceService::getPersonalAnnounceInfo() const {
    if (!game()->getCommonSvc()->isMainTutorialFinished()) return {};
    std::set<int> shown;
    for (const auto& row : allRows<PlayerPersonalAnnounceEntity>()) shown.insert(row.id);
    return openRowsWhere<PersonalAnnounceEntity>(
        [&, sid = game()->getSID()](const auto& news) { return news.sid == sid && !shown.contains(news.id); });
}

void AnnounceService::saveDisplayedPersonalAnnounce(int id) {
    PlayerDAO<PlayerPersonalAnnounceEntity>::getInstance()->addRecord(id);
}
