// Debug pages for a gacha's odds, compared with simulated draws.
#include "DataModel/Rows.h"
#include "DataModel/Shop/GachaItemEntity.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Shop/StepGachaItemProbEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "Service/OpenRows.h"
#include "Service/Shop/GachaService.h"
#include "Utils/StringUtil.h"
#include "engine/platform/System.h"
#include <algorithm>
#include <cmath>

using namespace engine;
using PWUtils::StringUtil::format;
using std::to_string;
using enum GachaSelectedType;
using Items = std::vector<GachaItemDTO>;

namespace {

constexpr Color orange{255, 165, 0}, green{0, 255, 0}, yellow{255, 255, 0}, white;

auto& histories() { return game()->_playerGachaHistoryMap; }

// setGachaDebugDetailList() ensures that the history exists.
PlayerGachaHistoryEntity historyOf(int gacha) { return *histories().find(gacha); }

// The item's rarity as the player sees it: the lowest one, 0, has one star.
const char* stars(const GachaItemDTO& item) {
    switch (item.getRarity()) {
    case 1: return "★★";
    case 2: return "★★★";
    case 3: return "★★★★";
    default: return "★";
    }
}

const char* kind(const GachaItemDTO& item) {
    static constexpr const char* names[] = {"(F)", "(B)", "(P)"};  // furniture, wallpaper (Bg), poster
    return names[static_cast<int>(item.type)];
}

// A part of a draw, such as its guaranteed items.
struct Slot {
    GachaSelectedType type;
    const char* name;
    std::function<double(const GachaItemDTO&)> weight;
};

using ItemRows = std::map<int, GachaItemEntity>;  // by id

ItemRows openItemsOf(int gacha) {
    ItemRows rows;
    for (const GachaItemEntity& row : openRows<GachaItemEntity>())
        if (row.gacha_id == gacha) rows.emplace(row.id, row);
    return rows;
}

// How likely each item is at this step of a step-up gacha, by the item's id. Empty if the step has the gacha's usual
// odds.
std::map<int, double> weightsOf(const StepGachaBaseEntity& step, const ItemRows& items) {
    std::map<int, double> weights;
    // Only a step that makes rare items likelier, by this factor, has odds of its own.
    const bool hasOwnOdds = step.gacha_prob_rate > 0;
    if (!hasOwnOdds) return weights;
    for (const auto& row : allRows<StepGachaItemProbEntity>())
        if (row.step_count == step.step_count && items.contains(row.gacha_item_id))
            weights.emplace(row.gacha_item_id, row.step_item_prob);
    return weights;
}

double percentage(double part, double whole) { return whole > 0 ? 100 * part / whole : 0; }

}  // namespace

// ---- The chances ----

static std::string describeChance(double weight, double sum) {
    return format("%.3f / %.3f = %.4f%%", weight, sum, percentage(weight, sum));
}

// Tells how likely the item is in ordinary draws: its part of `weightSum`. A draw of ten also guarantees one better
// item. If it can be this one, also tells how likely that is: its part of `guaranteedWeightSum`.
static std::string describeChances(const GachaItemEntity& item, double weightSum, double guaranteedWeightSum) {
    const std::string chance = describeChance(item.prob, weightSum);
    const bool canBeGuaranteed = item.guarantee_prob > 0;
    if (!canBeGuaranteed) return format("rate：%.3f\n\nrate合計に対する割合：\n%s", item.prob, chance.c_str());
    const std::string guaranteedChance = describeChance(item.guarantee_prob, guaranteedWeightSum);
    return format("rate：%.3f 確定枠rate：%.3f\n\nrate合計に対する割合：\n通常　：%s\n確定枠：%s", item.prob,
                  item.guarantee_prob, chance.c_str(), guaranteedChance.c_str());
}

// Lists the gacha's items with their chances. An item's chance is its weight, divided by the sum of all weights. There
// are two weights: `prob` for ordinary draws, and `guarantee_prob` for the better item that a draw of ten guarantees.
static void showItems(DebugMenu& menu, int gacha) {
    const ItemRows rows = openItemsOf(gacha);
    double weightSum = 0, guaranteedWeightSum = 0;
    for (const auto& [id, row] : rows) {
        weightSum += row.prob;
        guaranteedWeightSum += row.guarantee_prob;
    }
    DebugPage& page = *menu.addListPage();
    for (const GachaItemDTO& item : game()->getGachaSvc()->getGachaItemInfoList(gacha)) {
        const CommonMakeOverItemEntity& thing = item.getCommonMakeOverItemEntity();
        const std::string name = format("id：%4d %s %s\n", thing.id, stars(item), thing.name.c_str());
        page.addText(name + describeChances(rows.at(item.gachaItemId), weightSum, guaranteedWeightSum));
    }
}

// ---- Trials ----

// `weight`: the sum if several rows have the item.
struct Tally {
    const GachaItemDTO* item = nullptr;
    double weight = 0;
    int count = 0;
};

using TallyMap = std::map<std::pair<MakeOverItemType, int>, Tally>;  // by type and id

static Tally& findOrAddTally(const GachaItemDTO& item, TallyMap& tallies) {
    Tally& tally = tallies[{item.type, item.getCommonMakeOverItemEntity().id}];
    if (!tally.item) tally.item = &item;
    return tally;
}

// How often each item was drawn, the most frequent first, and its weight, which tells how often to expect it.
static std::vector<Tally> countItems(const Slot& slot, const Items& offered, const Items& drawn) {
    TallyMap tallies;
    // A gacha can list the same item several times. Then its weight is the sum, whichever of them was drawn.
    for (const GachaItemDTO& item : offered) findOrAddTally(item, tallies).weight += slot.weight(item);
    for (const GachaItemDTO& item : drawn) ++findOrAddTally(item, tallies).count;

    std::vector<Tally> drawnTallies;
    for (const auto& [key, tally] : tallies)
        if (tally.count > 0) drawnTallies.push_back(tally);
    std::ranges::stable_sort(drawnTallies, std::greater(), &Tally::count);
    return drawnTallies;
}

// 想定: how often the item was expected, 結果: how often it was drawn.
static std::string describeTally(const Tally& tally, double weightSum, int drawCount) {
    const GachaItemDTO& item = *tally.item;
    const auto& thing = item.getCommonMakeOverItemEntity();
    const double expected = percentage(tally.weight, weightSum);
    const double observed = percentage(tally.count, drawCount);
    std::string text = format("gacha_item_id:%d\n", item.gachaItemId);
    text += format("%s item_id:%d %s %s\n", kind(item), thing.id, stars(item), thing.name.c_str());
    text += "------\n";
    text += format("想定：%.2f/rate合計(%.2f) = %.3f%%\n", tally.weight, weightSum, expected);
    text += format("想定：%.0f個/%d回\n", drawCount * expected / 100, drawCount);
    text += "------\n";
    text += format("結果：%d個\n", tally.count);
    text += format("結果：%.3f%% 誤差(%+.3f%%)\n", observed, observed - expected);
    return text;
}

// A slot is a part of the draws, such as the guaranteed items. Compares how often each was drawn with its odds.
static void showSlot(DebugMenu& menu, const Slot& slot, const Items& offered, const Items& drawn) {
    constexpr double tolerance = 1.5;  // in per cent; above it, the entry is orange
    double weightSum = 0;
    for (const GachaItemDTO& item : offered) weightSum += slot.weight(item);
    DebugPage& page = *menu.addListPage();
    const int drawCount = static_cast<int>(drawn.size());
    for (const Tally& tally : countItems(slot, offered, drawn)) {
        const double difference = percentage(tally.count, drawCount) - percentage(tally.weight, weightSum);
        page.addText(describeTally(tally, weightSum, drawCount), std::abs(difference) < tolerance ? white : orange);
    }
}

using DrawnItems = std::map<GachaSelectedType, Items>;

static DrawnItems simulateDraws(int gacha, GachaDraw::Kind kind, int trials, const Items& offered) {
    DrawnItems drawn;
    for (int trial = 0; trial < trials; ++trial)
        for (const GachaItemDTO& item : game()->getGachaSvc()->selectItems(gacha, kind, offered))
            drawn[item.selectedType].push_back(item);
    return drawn;
}

static const Items& itemsOf(const Slot& slot, const DrawnItems& drawn) {
    static const Items none;
    const auto items = drawn.find(slot.type);
    return items == drawn.end() ? none : items->second;
}

// Tells how many items each slot has given: in all simulated draws together, and on average in one. A slot is a part of
// a draw, such as its guaranteed items.
static std::string summarize(const std::vector<Slot>& slots, const DrawnItems& drawn, int trials) {
    std::string summary;
    for (const Slot& slot : slots) {
        const int total = static_cast<int>(itemsOf(slot, drawn).size());
        const int average = total / trials;  // rounded down
        summary += format("%s結果合計：%d個 / %d回 = %d\n", slot.name, total, trials, average);
    }
    summary.pop_back();  // the last line break
    return summary;
}

// Simulates many draws, without giving the player anything, and lists how often each item came and how often it should
// have come. A draw can have several parts with odds of their own, such as the ordinary and the guaranteed items. These
// are the `slots`, and each has its own page.
static void tryDraws(DebugMenu& menu, int gacha, GachaDraw::Kind kind, int trials, const std::vector<Slot>& slots) {
    auto* service = game()->getGachaSvc();
    const Items offered =
        kind == GachaDraw::Kind::Step ? service->getStepGachaItemInfoList(gacha) : service->getGachaItemInfoList(gacha);
    const DrawnItems drawn = simulateDraws(gacha, kind, trials, offered);
    if (slots.size() == 1) {  // needs no page to choose one
        showSlot(menu, slots.front(), offered, itemsOf(slots.front(), drawn));
        return;
    }
    DebugPage& page = *menu.addListPage();
    page.addText(summarize(slots, drawn, trials), green);
    for (const Slot& slot : slots) {
        const Items& items = itemsOf(slot, drawn);
        if (items.empty()) continue;
        page.addAction(std::string(slot.name) + " 結果詳細",
                       [&menu, slot, offered, items] { showSlot(menu, slot, offered, items); });
    }
}

// ---- The weight of each item: read at each tap, as it may change while the page is open ----

using WeightFunction = std::function<double(const GachaItemDTO&)>;

static WeightFunction normalWeight(const ItemRows& rows) {
    return [rows](const GachaItemDTO& item) { return rows.at(item.gachaItemId).prob; };
}

static WeightFunction guaranteedWeight(const ItemRows& rows) {
    return [rows](const GachaItemDTO& item) { return rows.at(item.gachaItemId).guarantee_prob; };
}

// Some draws guarantee items of a certain rarity, or of an event. `limits` tells which: a Gacha10BonusEntity for a
// campaign, or a StepGachaBaseEntity for a draw of a step-up gacha.
template <class Limits> static WeightFunction weightWithinLimits(const Limits& limits, const ItemRows& rows) {
    return [=](const GachaItemDTO& item) {
        const bool hasRarity = limits.target_rarity <= 0 || limits.target_rarity == item.getRarity();
        const bool isInScope = limits.scope_of_items != 1 || item.isEventItem;
        return hasRarity && isInScope ? rows.at(item.gachaItemId).prob : 0;
    };
}

// In a step-up gacha, each further draw (a "step") can have its own odds.
static WeightFunction weightAtStep(const StepGachaBaseEntity& step, const ItemRows& rows) {
    const auto own = weightsOf(step, rows);
    if (own.empty()) return normalWeight(rows);
    return [own](const GachaItemDTO& item) {
        const auto found = own.find(item.gachaItemId);
        return found == own.end() ? 0 : found->second;
    };
}

static void tryOneDraw(DebugMenu& menu, int gacha, int trials) {
    const Slot normal{Normal, "通常枠", normalWeight(openItemsOf(gacha))};
    tryDraws(menu, gacha, GachaDraw::Kind::Single, trials, {normal});
}

// Simulates draws of ten, and compares the results with the odds. The ten items come from three slots, each with its
// own odds: the more an item weighs there, the likelier it is, and with a weight of 0 it is never drawn.
static void tryTenDraws(DebugMenu& menu, int gacha, int trials) {
    const ItemRows rows = openItemsOf(gacha);
    const std::vector<Gacha10BonusEntity> campaigns = game()->getGachaSvc()->getGacha10BonusInfo(gacha);
    // Of several campaigns, only the first counts, as in real draws.
    const Gacha10BonusEntity campaign = campaigns.empty() ? Gacha10BonusEntity() : campaigns.front();
    const Slot normal{Normal, "通常枠", normalWeight(rows)};
    // One of the ten is always guaranteed to be a better item.
    const Slot guaranteed{Guaranteed, "限定枠", guaranteedWeight(rows)};
    // A campaign can guarantee that some more have a certain rarity, or belong to an event. Only such items have a
    // weight here. Without a campaign, this slot stays empty.
    const Slot bonus{Bonus, "ボーナス枠", weightWithinLimits(campaign, rows)};
    tryDraws(menu, gacha, GachaDraw::Kind::Ten, trials, {normal, guaranteed, bonus});
}

// For a player who has drawn the last step.
static void showNoStepError(int gacha) {
    const int nextStep = historyOf(gacha).stepGachaCount + 1;
    showMessageBox(format("stap_gacha_baseにstep_count=%dに該当するレコードがありません", nextStep), "検証エラー");
}

// Simulates the player's next draw from a step-up gacha many times, and compares the results with the odds. In such a
// gacha, each draw is a "step", which can have better odds than the last one, or guarantee some rare or event items.
static void tryStep(DebugMenu& menu, int gacha, int trials) {
    const std::optional<StepGachaBaseEntity> step = game()->getGachaSvc()->getCurrentStep(gacha);
    if (!step) {
        showNoStepError(gacha);
        return;
    }
    const ItemRows rows = openItemsOf(gacha);
    // The items come from two slots, each with its own odds: the more an item weighs there, the likelier it is.
    const Slot normal{Normal, "通常枠", weightAtStep(*step, rows)};
    // This step can guarantee that some items have a certain rarity, or belong to an event. Only such items have a
    // weight here.
    const Slot guaranteed{StepTarget, "確定枠", weightWithinLimits(*step, rows)};
    tryDraws(menu, gacha, GachaDraw::Kind::Step, trials, {normal, guaranteed});
}

// Lets developers compare the gacha's odds with the results of thousands of simulated draws.
static void addTrials(DebugPage& page, int gacha) {
    static constexpr int minTrials = 1000, maxTrials = 10'000;
    auto trials = std::make_shared<int>(minTrials);
    DebugMenu& menu = page.menu();
    page.addAction("1回ガチャ検証", [=, &menu] { tryOneDraw(menu, gacha, *trials); });
    page.addAction("10連ガチャ検証", [=, &menu] { tryTenDraws(menu, gacha, *trials); });
    const bool hasSteps = !rowsWhere<StepGachaBaseEntity>([=](auto& step) { return step.gacha_id == gacha; }).empty();
    if (hasSteps) page.addAction("STEPガチャ検証", [=, &menu] { tryStep(menu, gacha, *trials); });
    auto describeTrials = [trials] { return to_string(*trials); };
    auto raiseTrials = [trials] {
        constexpr int step = 1000;
        *trials = *trials < maxTrials ? *trials + step : minTrials;
    };
    page.addAction("試行回数：", describeTrials, raiseTrials);
}

// ---- The pages ----

// Lets developers change `field`, a counter that can decide what the player's next draw gives, such as stepGachaCount.
static void addCounter(DebugPage& page, int gacha, const char* name, int PlayerGachaHistoryEntity::* field) {
    auto describe = [=] { return to_string(historyOf(gacha).*field); };
    auto change = [=](int direction) {
        PlayerGachaHistoryEntity history = historyOf(gacha);
        const bool canChange = direction > 0 || history.*field > 0;
        if (canChange) history.*field += direction;
        histories().put(history);
    };
    page.addNumber(std::string("player_gacha_history\n") + name + "： ", describe, change);
}

// Some draws are sold only once a day. Here, a developer can make them available again.
static void addDrawnTodaySwitch(DebugPage& page, int gacha) {
    auto describe = [gacha] { return historyOf(gacha).has_purchased_daily_gacha ? "true" : "false"; };
    auto change = [gacha] {
        PlayerGachaHistoryEntity history = historyOf(gacha);
        history.has_purchased_daily_gacha = !history.has_purchased_daily_gacha;
        histories().put(history);
    };
    page.addAction("player_gacha_history\nhas_purchased_daily_gacha： ", describe, change);
}

// What a gacha gives can depend on the player's earlier draws, which developers can change here.
static void addHistoryEntries(DebugPage& page, int gacha) {
    addCounter(page, gacha, "gacha10Count", &PlayerGachaHistoryEntity::gacha10Count);
    addCounter(page, gacha, "stepGachaCount", &PlayerGachaHistoryEntity::stepGachaCount);
    addDrawnTodaySwitch(page, gacha);
    addCounter(page, gacha, "nonpurchasable_\nstatus_display_count",
               &PlayerGachaHistoryEntity::nonpurchasable_status_display_count);
    page.addConfirmedAction("player_gacha_historyリセット", "リセットしますか？",
                            [gacha] { histories().put({.id = gacha, .isNew = true}); });
}

void DebugPages::setGachaDebugDetailList(DebugMenu& menu, const GachaBaseEntity& gacha) {
    DebugPage& page = *menu.addListPage();
    const int id = gacha.id;
    if (!histories().has(id)) {  // created at the player's first look in the shop
        page.addText("player_gacha_historyに\nレコードが見つかりません\n検証を行う前に該当ガチャがActiveな状態で\n"
                     "一度ショップ画面を表示してください",
                     orange);
        return;
    }
    page.addAction("排出アイテム情報", [&menu, id] { showItems(menu, id); });
    addTrials(page, id);
    addHistoryEntries(page, id);
}

// The colours tell which gachas have steps, and a bonus for ten draws.
void DebugPages::setGachaDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto gachas = allRows<GachaBaseEntity>();
    std::ranges::sort(gachas, std::greater(), &GachaBaseEntity::id);
    for (const GachaBaseEntity& gacha : gachas) {
        auto isOfGacha = [&](const auto& row) { return row.gacha_id == gacha.id; };
        const bool hasSteps = !rowsWhere<StepGachaBaseEntity>(isOfGacha).empty();
        const bool hasBonus = !rowsWhere<Gacha10BonusEntity>(isOfGacha).empty();
        std::string title = format("gacha_base.id : %02d", gacha.id);
        if (hasSteps) title += "\nSTEPガチャ";
        if (hasBonus) title += "\n10連ガチャおまけ";
        title += "\n\n" + gacha.name;

        Color color = white;
        if (hasSteps) color = yellow;
        if (hasBonus) color = green;
        if (hasSteps && hasBonus) color = orange;
        page.addAction(title, [&menu, gacha] { setGachaDebugDetailList(menu, gacha); })->setTextColor(color);
    }
}
