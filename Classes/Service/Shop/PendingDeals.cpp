// CoinService: the records of pending deals, and how the counts of coins show which of these deals the server has
// carried out.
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
bool CoinService::storeDealRecord(Deal& deal) const {
    const std::vector<Deal> pending = allRows<Deal>();
    deal.id = pending.empty() ? 1 : pending.back().id + 1;
    deal.paid_before = _counts.paid;
    deal.free_before = _counts.free;
    deal.asked_at = getNow();
    const bool isAdded = dealRecords()->addRecord(deal) == 0;
    if (!isAdded) return false;
    const bool isOnDisk = db::storeFrame();
    return isOnDisk;
}

bool CoinService::deleteDealRecord(const Deal& deal) {
    return dealRecords()->deleteBySentence("id = ?", {std::to_string(deal.id)}) == 0;
}

// Called when the number of coins changes for a known reason. Adds the change to the counts that the game expects from
// the server. Otherwise the game would take the change for the effect of a pending deal.
void CoinService::expectCoinChange(int paidCoins, int freeCoins) {
    _expected.paid += paidCoins;
    _expected.free += freeCoins;
    dealRecords()->updateBySentence("paid_before = paid_before + ?, free_before = free_before + ?", "1",
                                    {std::to_string(paidCoins), std::to_string(freeCoins)});
}

// Deletes the records of deals that the server will not carry out any more.
void CoinService::deleteExpiredDeals() {
    constexpr std::int64_t day = 86'400;
    for (const Deal& deal : allRows<Deal>()) {
        // abs(): a deal that was stored while the clock was wrong may lie in the future.
        const bool isExpired = std::abs(getNow() - deal.asked_at) >= day;
        if (isExpired) deleteDealRecord(deal);
    }
}

// ---- Comparing the counts ----

// Returns the baseline: the counts that the server should have if it has carried out no pending deal. The record of
// each pending deal contains these counts, so they survive a restart.
Counts CoinService::getBaseline() const {
    const std::vector<Deal> pending = allRows<Deal>();
    if (pending.empty()) return _expected;
    return {pending.back().paid_before, pending.back().free_before};
}

// Makes `counts` the new baseline, with which the server's next counts are compared. A difference may show that a deal
// that is still pending was carried out after all.
void CoinService::setBaseline(const Counts& counts) {
    _expected = counts;
    for (Deal deal : allRows<Deal>()) {
        deal.paid_before = counts.paid;
        deal.free_before = counts.free;
        dealRecords()->updateData(deal);
    }
}

// Whether the server may lag behind, and still report the counts of coins from before the latest deal.
bool CoinService::mayServerLagBehind() const {
    constexpr std::int64_t longestLag = 60;  // seconds
    const std::vector<Deal> pending = allRows<Deal>();
    const std::int64_t lastDealAt = pending.empty() ? _lastDealAt : std::max(_lastDealAt, pending.back().asked_at);
    return std::abs(getNow() - lastDealAt) < longestLag;
}

namespace {

// One possible explanation for the server's new counts of coins: the server has carried out certain pending deals, and
// perhaps added packs of coins.
struct Scenario {
    Counts counts;                 // how many coins the player has in this scenario
    std::vector<Deal> carriedOut;  // the deals that the server has carried out in this scenario
};

// Adds a variant of each scenario, in which `change` has happened, too. Leaves out a variant if an earlier scenario
// leads to the same counts, as the earlier one is likelier. `deals`: the pending deal that causes the change; empty for
// a pack of coins.
void addWithChange(std::vector<Scenario>& scenarios, const Counts& change, const std::vector<Deal>& deals) {
    const std::vector<Scenario> withoutChange = scenarios;
    for (Scenario scenario : withoutChange) {
        scenario.counts.paid += change.paid;
        scenario.counts.free += change.free;
        scenario.carriedOut.insert(scenario.carriedOut.end(), deals.begin(), deals.end());
        const bool hasLikelierOne = std::ranges::count(scenarios, scenario.counts, &Scenario::counts) > 0;
        if (!hasLikelierOne) scenarios.push_back(scenario);
    }
}

// Lists the combinations of what the server may have done, the likeliest first. The server may have carried out any of
// the pending deals, and added the coins of any pack that the player has paid for.
std::vector<Scenario> listScenarios(const Counts& baseline) {
    std::vector<Scenario> scenarios{{.counts = baseline, .carriedOut = {}}};  // the first scenario: no change
    constexpr int maxDeals = 8;  // as each deal may double the number of scenarios
    const std::vector<Deal> pending = allRows<Deal>();
    // Begins with the latest deals: if the counts have changed, these are the likeliest cause. The server has probably
    // never got the request for an older deal that is still pending.
    for (const Deal& deal : pending | std::views::reverse | std::views::take(maxDeals))
        addWithChange(scenarios, {deal.paid_change, deal.free_change}, {deal});
    // Only packs whose receipt the server has not accepted yet are in this table: hardly ever more than one, so no
    // limit is needed.
    for (const auto& receipt : allRows<PlayerPurchaseReceiptEntity>()) {
        const auto pack = PurchaseService::getPurchaseInfo(receipt);
        if (!pack) continue;  // the pack is unknown until the game gets newer master data
        addWithChange(scenarios, {.paid = pack->getCoins()}, /*deals=*/{});
    }
    return scenarios;
}

}  // namespace

// Finds the pending deals that together explain the change from the baseline to the new counts. For example, a change
// by -50 is explained by one deal for 50 coins, or by two deals for 20 and 30 coins. The list is empty if nothing has
// changed, or if packs of coins explain the change. Returns nullopt if nothing explains it.
std::optional<std::vector<Deal>> CoinService::inferCarriedOutDeals(const Counts& baseline, const Counts& now) {
    const std::vector<Scenario> scenarios = listScenarios(baseline);
    const auto explanation = std::ranges::find(scenarios, now, &Scenario::counts);
    if (explanation == scenarios.end()) return std::nullopt;
    return explanation->carriedOut;
}
