// The part of SugorokuService that gives the player the rewards of squares.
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
    game()->increaseYen(yen, /*replanVisits=*/true);
    game()->savePlayerData();
}

SquareReport SugorokuService::grantLuckyMoney(int earnings) {
    const auto yen = static_cast<std::int64_t>(earnings) * game()->getSugorokuParam().lucky_square_factor;
    earnMoney(yen);
    const LuckySquareEntity square = getLuckySquareInfo(LuckySquareType::Given);
    return {fill(square.text, {commaFormat(yen)})};
}

SquareReport SugorokuService::grantRandomMoney() {
    const LuckySquareEntity find = getLuckySquareInfo(LuckySquareType::Drawn);
    earnMoney(find.earnings);
    return {fill(find.text, {commaFormat(find.earnings)}), find.image_path};
}

void SugorokuService::grantMysteryMoney(const MysterySquareEntity& effect) { earnMoney(effect.param_1); }

// Shown when a square has given the party dice.
static std::string getPhrase(const CommonDiceSquareEntity& result, CharaType leader) {
    switch (leader) {
    case CharaType::First: return result.phrase_qzo;
    case CharaType::Second: return result.phrase_vusk;
    case CharaType::Third: return result.phrase_mipt;
    case CharaType::Fourth: return result.phrase_gwob;
    case CharaType::Fifth: return result.phrase_veft;
    case CharaType::Sixth: return result.phrase_wemb;
    }
    return "";
}

SquareReport SugorokuService::grantRandomDice() {
    const CommonDiceSquareEntity result = getDiceRecoveryInfoAtSquare();
    increaseDiceCount(result.recovery_count);
    game()->savePlayerData();
    return {getPhrase(result, getLeadCharaType())};
}

// ---- Event items ----

namespace {

// `bonus`: for the event's furniture in the player's rooms.
struct EventItems {
    int eventId, count, bonus;
};

EventItems calculateItems(int eventId, int base, bool hasBonus = true) {
    const int count = events()->getBaseEarnings(eventId, base);
    const int bonus = hasBonus ? events()->getBonusEarnings(count) : 0;
    return {eventId, count, bonus};
}

EventItems calculateVideoItems(int eventId, int base) {
    const EventCommonParamEntity rules = rowOrBlank<EventCommonParamEntity>(1);
    return calculateItems(eventId, base, rules.give_event_furniture_bonus_in_video_square);
}

// Fills in a text about event items: their name and their amount, such as "5個（+2個）" with the bonus in brackets.
std::string fillInItems(const EventItems& items, std::string text) {
    const EventBaseEntity event = events()->getEventInfo(items.eventId);
    std::string amount = std::to_string(items.count) + event.counter_suffix;
    if (items.bonus > 0) amount += "（+" + std::to_string(items.bonus) + event.counter_suffix + "）";
    text = replaceWord(text, "{item_count}", amount);
    text = replaceWord(text, "%d", amount);  // some texts have %d in place of {item_count}
    return replaceWord(text, "{item_name}", event.eve_item_name);
}

void grant(const EventItems& items) {
    if (events()->isEventMaintenance(items.eventId))
        engine::dispatchEvent(GameEvent::moveToEventMaintenanceScene);
    else
        events()->addItemCount(items.eventId, items.count, items.bonus);
}

}  // namespace

SquareReport SugorokuService::grantEventItems(int eventId, int base) {
    const std::string text = getEventItemSquareInfo(eventId, EventItemSquareType::Given).text;
    const EventItems items = calculateItems(eventId, base);
    grant(items);
    return {fillInItems(items, text)};
}

SquareReport SugorokuService::grantRandomEventItems(int eventId) {
    const EventSquareEntity find = getEventItemSquareInfo(eventId, EventItemSquareType::Drawn);
    const EventItems items = calculateItems(eventId, find.earnings);
    grant(items);
    return {fillInItems(items, find.text), find.image_path};
}

// The party has completed a lap of the event's board, and gets event items. Returns the text about them.
SquareReport SugorokuService::grantRoundReward(int eventId) {
    const EventWordParamEntity words = events()->getSharedTexts();
    const std::string roundCount = std::to_string(events()->getProgress(eventId).round_count);
    const std::string text = replaceWord(words.round_reward_text_with_item_name, "{round_count}", roundCount);
    // Includes the bonus for the event's furniture in the player's rooms.
    const EventItems items = calculateItems(eventId, events()->getRoundReward(eventId));
    grant(items);
    return {fillInItems(items, text)};
}

// ---- Videos ----

static CollaboCharaEntity getLeaderLines() { return collaboration()->getLines(sugoroku()->getLeadCharaType()); }

SquareReport SugorokuService::offerItemsForVideo(int eventId, int base) {
    _videoOffer = {eventId, base};
    _videoReport = {};
    return {fillInItems(calculateVideoItems(eventId, base), getLeaderLines().video_square_event_item_comment)};
}

// Called when the player has watched a video on a square. Gives the event items that offerItemsForVideo() has promised,
// and keeps the text about them until the board's screen can show it.
void SugorokuService::grantItemsForVideo() {
    if (!_videoOffer) return;
    const VideoOffer offer = *_videoOffer;
    _videoOffer.reset();  // so that the items are granted only once
    const std::string text = getEventItemSquareInfo(offer.eventId, EventItemSquareType::Video).text;
    const EventItems items = calculateVideoItems(offer.eventId, offer.base);  // `base` times the event's factor
    grant(items);
    _videoReport = SquareReport{fillInItems(items, text)};
}

SquareReport SugorokuService::getVideoFailedReport() const { return {getLeaderLines().video_square_failed_comment}; }

SquareReport SugorokuService::getMissedItemsReport(int eventId, int base) const {
    return {fillInItems(calculateItems(eventId, base), getLeaderLines().video_square_event_item_failed_comment)};
}
