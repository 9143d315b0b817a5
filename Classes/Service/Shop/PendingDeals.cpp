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

// Called when the counts of coins change for a known reason. Adds the change to the counts that the game expects.
// Otherwise a pending deal for as many coins would seem to be the reason.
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

// The baseline: the counts with which the server's next ones are compared. If they differ by the price of a pending
// deal, the server has carried out that deal. The records of pending deals have the baseline, too, even after a
// restart.
Counts CoinService::getBaseline() const {
    const std::vector<Deal> pending = allRows<Deal>();
    if (pending.empty()) return _expected;
    return {pending.back().paid_before, pending.back().free_before};
}

// Called when the server's new counts have been compared with the old baseline. They are the baseline for the next
// counts, which may show that the deals that are still pending were carried out after all.
void CoinService::setBaseline(const Counts& counts) {
    _expected = counts;
    for (Deal deal : allRows<Deal>()) {
        deal.paid_before = counts.paid;
        deal.free_before = counts.free;
        dealRecords()->updateData(deal);
    }
}

// Whether a server that lags behind may still tell the counts from before the latest deal.
bool CoinService::mayServerLagBehind() const {
    constexpr std::int64_t longestLag = 60;  // seconds
    const std::vector<Deal> pending = allRows<Deal>();
    const std::int64_t lastDealAt = pending.empty() ? _lastDealAt : std::max(_lastDealAt, pending.back().asked_at);
    return std::abs(getNow() - lastDealAt) < longestLag;
}

namespace {

// Something that the server may have done since it told the last counts.
struct Scenario {
    Counts counts;                 // the counts to which this leads
    std::vector<Deal> carriedOut;  // the pending deals that the server has carried out
};

// Adds each scenario once more, now with a further change of the counts. `scenarios` has the likeliest first, so a new
// one is left out if an earlier one leads to the same counts. `deals`: the pending deal that makes the change; empty
// for a pack of coins.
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

// Lists what the server may have done, the likeliest first: it may have carried out each of the pending deals, and
// added the coins of each pack that the player has paid for.
std::vector<Scenario> listScenarios(const Counts& baseline) {
    std::vector<Scenario> scenarios{{.counts = baseline, .carriedOut = {}}};  // the server has done nothing
    constexpr int maxDeals = 8;  // as each deal may double the number of scenarios
    const std::vector<Deal> pending = allRows<Deal>();
    // The latest deals come first, as the likeliest: the server has probably never got the request for an older one.
    for (const Deal& deal : pending | std::views::reverse | std::views::take(maxDeals))
        addWithChange(scenarios, {deal.paid_change, deal.free_change}, {deal});
    // These are all packs whose receipt the server has not accepted yet: hardly ever more than one.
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
