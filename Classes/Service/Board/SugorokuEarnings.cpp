// SugorokuService: the rewards of squares.
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Event/EventCommonParamEntity.h"
#include "DataModel/Event/EventWordParamEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Event/EventService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Events.h"

using PWUtils::StringUtil::commaFormat;
using PWUtils::StringUtil::fill;
using PWUtils::StringUtil::replaceWord;

// ---- Money and dice ----

static void earnMoney(std::int64_t yen) {
    game()->increaseYen(yen, true);
    game()->savePlayerData();
}

SquareReport SugorokuService::earnLuckyMoney(int earnings) {
    const auto yen = static_cast<std::int64_t>(earnings) * game()->getSugorokuParam().lucky_square_factor;
    earnMoney(yen);
    return {fill(getLuckySquareInfo(LuckySquareType::Given).text, {commaFormat(yen)})};
}

SquareReport SugorokuService::earnLuckyFind() {
    const LuckySquareEntity find = getLuckySquareInfo(LuckySquareType::Drawn);
    earnMoney(find.earnings);
    return {fill(find.text, {commaFormat(find.earnings)}), find.image_path};
}

void SugorokuService::earnMysteryMoney(const MysterySquareEntity& effect) { earnMoney(effect.param_1); }

SquareReport SugorokuService::earnDiceAtSquare() {
    const CommonDiceSquareEntity found = getDiceRecoveryInfoAtSquare();
    increaseDiceCount(found.recovery_count);
    game()->savePlayerData();
    const std::string* phrases[] = {&found.phrase_qzo,  &found.phrase_vusk, &found.phrase_mipt,
                                    &found.phrase_gwob, &found.phrase_veft, &found.phrase_wemb};
    const auto leader = static_cast<std::size_t>(getLeadCharaType());
    return {leader < std::size(phrases) ? *phrases[leader] : ""};
}

// ---- Event items ----

namespace {

// The event items that a square's number is worth: the base count and the bonus.
struct Items {
    Items(int eventId, int base, bool withBonus = true)
        : eventId(eventId), count(events()->getBaseEarnings(eventId, base)),
          bonus(withBonus ? events()->getBonusEarnings(count) : 0) {}

    std::string tell(const std::string& text) const {
        const EventBaseEntity event = events()->getEventInfo(eventId);
        std::string amount = std::to_string(count) + event.counter_suffix;
        if (bonus > 0) amount += "（+" + std::to_string(bonus) + event.counter_suffix + "）";
        std::string told = replaceWord(replaceWord(text, "{item_count}", amount), "%d", amount);
        return replaceWord(told, "{item_name}", event.eve_item_name);
    }

    std::string earn(const std::string& text) const {
        if (events()->isEventMaintenance(eventId))
            engine::dispatchEvent(GameEvent::moveToEventMaintenanceScene);
        else
            events()->addItemCount(eventId, count, bonus);
        return tell(text);
    }

    int eventId, count, bonus;
};

Items itemsOfVideo(int eventId, int base) {
    auto rules = rowOrBlank<EventCommonParamEntity>(1);
    return Items(eventId, base, rules.give_event_furniture_bonus_in_video_square);
}

}  // namespace

SquareReport SugorokuService::earnEventItems(int eventId, int base) {
    return {Items(eventId, base).earn(getEventItemSquareInfo(eventId, EventItemSquareType::Given).text)};
}

SquareReport SugorokuService::earnEventFind(int eventId) {
    const EventSquareEntity find = getEventItemSquareInfo(eventId, EventItemSquareType::Drawn);
    return {Items(eventId, find.earnings).earn(find.text), find.image_path};
}

SquareReport SugorokuService::earnRoundReward(int eventId) {
    auto words = rowOrBlank<EventWordParamEntity>(1);
    auto rounds = std::to_string(events()->getProgress(eventId).round_count);
    return {Items(eventId, events()->getRoundReward(eventId))
                .earn(replaceWord(words.round_reward_text_with_item_name, "{round_count}", rounds))};
}

// ---- Videos ----

static CollaboCharaEntity linesOf(CharaType chara) { return collaboration()->getLines(chara); }

SquareReport SugorokuService::offerVideoItems(int eventId, int base) {
    _videoOffer = {eventId, base};
    _videoReport = {};
    return {itemsOfVideo(eventId, base).tell(linesOf(getLeadCharaType()).video_square_event_item_comment)};
}

void SugorokuService::earnVideoItems() {
    auto offer = std::exchange(_videoOffer, {});
    if (!offer) return;
    const std::string text = getEventItemSquareInfo(offer->eventId, EventItemSquareType::Video).text;
    _videoReport = SquareReport{itemsOfVideo(offer->eventId, offer->base).earn(text)};
}

SquareReport SugorokuService::getVideoFailedReport() const {
    return {linesOf(getLeadCharaType()).video_square_failed_comment};
}

std::optional<SquareReport> SugorokuService::getVideoFailedReport(int eventId, int base,
                                                                  const std::string& kind) const {
    if (kind != "I") return {};
    return SquareReport{Items(eventId, base).tell(linesOf(getLeadCharaType()).video_square_event_item_failed_comment)};
}
