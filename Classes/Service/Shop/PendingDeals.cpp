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

// Notes a deal, such as a purchase, in the save before the server is asked for it. If the answer gets lost, the game
// later compares the player's number of coins with the one noted here, to find out whether the server has carried out
// the deal. `deal` gets the id of the note, with which the caller can delete it.
bool CoinService::storeDealRecord(Deal& deal) const {
    const std::vector<Deal> pending = allRows<Deal>();
    deal.id = pending.empty() ? 1 : pending.back().id + 1;
    deal.paid_before = _counts.paid;
    deal.free_before = _counts.free;
    deal.asked_at = getNow();
    const bool isAdded = dealRecords()->addRecord(deal) == 0;
    if (!isAdded) return false;
    const bool isOnDisk = db::storeFrame();  // writes the record at once, not only at the end of the frame
    return isOnDisk;                         // false: the deal must not be sent to the server
}

bool CoinService::deleteDealRecord(const Deal& deal) {
    return dealRecords()->deleteBySentence("id = ?", {std::to_string(deal.id)}) == 0;
}

void CoinService::expectCoinChange(int paidCoins, int freeCoins) {
    _expected.paid += paidCoins;
    _expected.free += freeCoins;
    dealRecords()->updateBySentence("paid_before = paid_before + ?, free_before = free_before + ?", "1",
                                    {std::to_string(paidCoins), std::to_string(freeCoins)});
}

// After a day without an answer, the server will not carry out a deal, such as a purchase, any more.
void CoinService::deleteExpiredDeals() {
    constexpr std::int64_t day = 86'400;
    for (const Deal& deal : allRows<Deal>()) {
        // abs(): a deal that was stored while the clock was wrong may lie in the future.
        const bool isExpired = std::abs(getNow() - deal.asked_at) >= day;
        if (isExpired) deleteDealRecord(deal);
    }
}

// ---- Comparing the counts ----

// How many coins the player had before the deals, such as purchases, that have got no answer. The server's next number
// is compared with this one. Each of these deals has a copy of it, as the game may restart meanwhile.
Counts CoinService::getBaseline() const {
    const std::vector<Deal> pending = allRows<Deal>();
    if (pending.empty()) return _expected;
    return {pending.back().paid_before, pending.back().free_before};
}

// Stores how many coins the player should have. If the server then reports other numbers, it has probably carried out a
// pending deal whose answer was lost, and the game completes that deal.
void CoinService::setBaseline(const Counts& counts) {
    _expected = counts;
    // The pending deals keep the baseline, too, as the game may restart before the next comparison.
    for (Deal deal : allRows<Deal>()) {
        deal.paid_before = counts.paid;
        deal.free_before = counts.free;
        dealRecords()->updateData(deal);
    }
}

// Whether the server may still report the counts from before the latest deal.
bool CoinService::mayServerLagBehind() const {
    constexpr std::int64_t longestLag = 60;  // seconds
    const std::vector<Deal> pending = allRows<Deal>();
    const std::int64_t lastDealAt = pending.empty() ? _lastDealAt : std::max(_lastDealAt, pending.back().asked_at);
    return std::abs(getNow() - lastDealAt) < longestLag;
}

namespace {

// A possible explanation for the server's new counts.
struct Scenario {
    Counts counts;
    std::vector<Deal> carriedOut;  // if this explanation fits, the player gets what these deals bring
};

// A scenario is a guess at what the server has done while its answers were lost. For each one in the list, this adds a
// second one, in which the server has done one thing more: it has carried out `deals` or, if that is empty, added a
// pack of coins.
void addWithChange(std::vector<Scenario>& scenarios, const Counts& change, const std::vector<Deal>& deals) {
    const std::vector<Scenario> withoutChange = scenarios;
    for (Scenario scenario : withoutChange) {
        scenario.counts.paid += change.paid;
        scenario.counts.free += change.free;
        scenario.carriedOut.insert(scenario.carriedOut.end(), deals.begin(), deals.end());
        // The player's number of coins later tells which scenario is right. If two lead to the same number, the earlier
        // one is kept, as it is likelier.
        const bool hasLikelierOne = std::ranges::count(scenarios, scenario.counts, &Scenario::counts) > 0;
        if (!hasLikelierOne) scenarios.push_back(scenario);
    }
}

// Lists what the server may have done while its answers were lost, the likeliest first. If the player has tried to buy
// A and then B, the list is: neither was bought, only B, only A, both. `baseline`: the player's coins if neither was.
std::vector<Scenario> listScenarios(const Counts& baseline) {
    std::vector<Scenario> scenarios{{.counts = baseline, .carriedOut = {}}};
    constexpr int maxDeals = 8;  // as each deal may double the number of scenarios
    const std::vector<Deal> pending = allRows<Deal>();
    // If two scenarios lead to the same number of coins, the earlier one in the list counts. So this begins with the
    // latest deal, the likeliest one: when it was sent, the server had not carried out the older ones, which have
    // probably never reached it.
    for (const Deal& deal : pending | std::views::reverse | std::views::take(maxDeals))
        addWithChange(scenarios, {deal.paid_change, deal.free_change}, {deal});
    // The server may also have added the coins of a pack that the player has paid for. More than one such pack is so
    // rare that they need no limit.
    for (const auto& receipt : allRows<PlayerPurchaseReceiptEntity>()) {
        const auto pack = PurchaseService::getPurchaseInfo(receipt);
        if (!pack) continue;  // unknown until newer master data has it
        addWithChange(scenarios, {.paid = pack->getCoins()}, /*deals=*/{});
    }
    return scenarios;
}

}  // namespace

// The pending deals that explain the change, maybe none. nullopt: nothing explains it.
std::optional<std::vector<Deal>> CoinService::inferCarriedOutDeals(const Counts& baseline, const Counts& now) {
    const std::vector<Scenario> scenarios = listScenarios(baseline);
    const auto explanation = std::ranges::find(scenarios, now, &Scenario::counts);
    if (explanation == scenarios.end()) return std::nullopt;
    return explanation->carriedOut;
}
