// CoinService: the records of open deals, and how the counts of coins show which of these deals the server has carried
// out.
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/PurchaseService.h"
#include "Utils/TimeUtil.h"
#include <ranges>

using PWUtils::TimeUtil::getNow;
using Deal = PlayerCoinDealEntity;
using Counts = CoinService::Counts;

// ---- The records ----

static PlayerDAO<Deal>* dealRecords() { return PlayerDAO<Deal>::getInstance(); }

// Stores the deal together with the present counts of coins. The server's next counts will be compared with these.
// Returns false if the record is not on the disk; then the request must not be sent.
bool CoinService::storeRecord(Deal& deal) const {
    const std::vector<Deal> open = allRows<Deal>();
    deal.id = open.empty() ? 1 : open.back().id + 1;
    deal.paid_before = _counts.paid;
    deal.free_before = _counts.free;
    deal.asked_at = getNow();
    return dealRecords()->addRecord(deal) == 0 && db::storeFrame();
}

bool CoinService::deleteRecord(const Deal& deal) {
    return dealRecords()->deleteBySentence("id = ?", {std::to_string(deal.id)}) == 0;
}

// Called when the game knows why the counts of coins have changed. The change is added to the counts in the records,
// too. Otherwise it would seem to come from an open deal.
void CoinService::addExpectedChange(int paid, int free) {
    _expected.paid += paid;
    _expected.free += free;
    dealRecords()->updateBySentence("paid_before = paid_before + ?, free_before = free_before + ?", "1",
                                    {std::to_string(paid), std::to_string(free)});
}

// Called when the server has told new counts. Stores them in the records of the deals that are still open: the next
// counts will show whether these deals were carried out after all.
void CoinService::updateOpenDeals(const Counts& counts) {
    constexpr std::int64_t day = 86'400;
    for (Deal deal : allRows<Deal>()) {
        const bool isTooOld = std::abs(getNow() - deal.asked_at) >= day;  // or was stored while the clock was wrong
        if (isTooOld) {
            deleteRecord(deal);  // the server will not carry it out any more
        } else {
            deal.paid_before = counts.paid;
            deal.free_before = counts.free;
            dealRecords()->updateData(deal);
        }
    }
}

// ---- Comparing the counts ----

// The counts with which the next ones are compared. The records of open deals have them, too, even after a restart.
Counts CoinService::getLastCounts() const {
    const std::vector<Deal> open = allRows<Deal>();
    if (open.empty()) return _expected;
    return {open.back().paid_before, open.back().free_before};
}

// Whether a server that lags behind may still tell the counts from before the latest deal.
bool CoinService::isJustAfterDeal() const {
    constexpr std::int64_t longestLag = 60;  // seconds
    const std::vector<Deal> open = allRows<Deal>();
    const std::int64_t lastDealAt = open.empty() ? _lastDealAt : std::max(_lastDealAt, open.back().asked_at);
    return std::abs(getNow() - lastDealAt) < longestLag;
}

namespace {

// Something that the server may have done since it told the last counts.
struct Scenario {
    Counts counts;                 // the counts to which this leads
    std::vector<Deal> carriedOut;  // the open deals that the server has carried out
};

void addScenario(std::vector<Scenario>& scenarios, const Scenario& scenario) {
    const bool hasLikelierOne = std::ranges::count(scenarios, scenario.counts, &Scenario::counts) > 0;
    if (!hasLikelierOne) scenarios.push_back(scenario);
}

// Lists what the server may have done, the likeliest first: it may have carried out each of the open deals, and added
// the coins of each pack that the player has paid for.
std::vector<Scenario> listScenarios(const Counts& last) {
    std::vector<Scenario> scenarios{{.counts = last, .carriedOut = {}}};  // the server has done nothing
    constexpr int maxDeals = 8;  // as each deal doubles the number of scenarios
    const std::vector<Deal> open = allRows<Deal>();
    // The latest deals come first: the server has probably never got the request for an older one.
    for (const Deal& deal : open | std::views::reverse | std::views::take(maxDeals)) {
        const std::vector<Scenario> withoutThisDeal = scenarios;
        for (Scenario scenario : withoutThisDeal) {
            scenario.counts.paid += deal.paid_change;
            scenario.counts.free += deal.free_change;
            scenario.carriedOut.push_back(deal);
            addScenario(scenarios, scenario);
        }
    }
    for (const auto& receipt : allRows<PlayerPurchaseReceiptEntity>()) {
        const auto pack = PurchaseService::getPurchaseInfo(receipt);
        if (!pack) continue;  // newer master data has the pack
        const std::vector<Scenario> withoutThisPack = scenarios;
        for (Scenario scenario : withoutThisPack) {
            scenario.counts.paid += pack->getCoins();
            addScenario(scenarios, scenario);
        }
    }
    return scenarios;
}

}  // namespace

// Finds the open deals that together explain the change from the last counts to the new ones. For example, a change by
// -50 is explained by one deal for 50 coins, or by two deals for 20 and 30 coins. The list is empty if nothing has
// changed, or if packs of coins explain the change. Returns nullopt if nothing explains it.
std::optional<std::vector<Deal>> CoinService::findCarriedOut(const Counts& last, const Counts& now) {
    const std::vector<Scenario> scenarios = listScenarios(last);
    const auto explanation = std::ranges::find(scenarios, now, &Scenario::counts);
    if (explanation == scenarios.end()) return std::nullopt;
    return explanation->carriedOut;
}
