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

// What the leader of the party says about the dice that were found.
static std::string getPhrase(const CommonDiceSquareEntity& find, CharaType leader) {
    switch (leader) {
    case CharaType::First: return find.phrase_qzo;
    case CharaType::Second: return find.phrase_vusk;
    case CharaType::Third: return find.phrase_mipt;
    case CharaType::Fourth: return find.phrase_gwob;
    case CharaType::Fifth: return find.phrase_veft;
    case CharaType::Sixth: return find.phrase_wemb;
    }
    return "";
}

SquareReport SugorokuService::grantRandomDice() {
    const CommonDiceSquareEntity find = getDiceRecoveryInfoAtSquare();
    increaseDiceCount(find.recovery_count);
    game()->savePlayerData();
    return {getPhrase(find, getLeadCharaType())};
}

// ---- Event items ----

namespace {

// How many items of an event the player gets for a square, and how many more for owning the event's furniture.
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

// Replaces the placeholders in a text about event items: by their amount, such as "5個（+2個）" with the bonus in
// brackets, and by their name.
std::string fillInItems(const EventItems& items, std::string text) {
    const EventBaseEntity event = events()->getEventInfo(items.eventId);
    std::string amount = std::to_string(items.count) + event.counter_suffix;
    if (items.bonus > 0) amount += "（+" + std::to_string(items.bonus) + event.counter_suffix + "）";
    text = replaceWord(text, "{item_count}", amount);
    text = replaceWord(text, "%d", amount);  // some texts have %d in place of {item_count}
    return replaceWord(text, "{item_name}", event.eve_item_name);
}

// Gives the player the items. If maintenance has begun, the player has to leave the event instead.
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

// Called when the party has finished a round on the board of an event. Gives the player items of the event, and returns
// the text to show.
SquareReport SugorokuService::grantRoundReward(int eventId) {
    const EventWordParamEntity words = events()->getSharedTexts();
    const std::string roundCount = std::to_string(events()->getProgress(eventId).round_count);
    const std::string text = replaceWord(words.round_reward_text_with_item_name, "{round_count}", roundCount);
    const EventItems items = calculateItems(eventId, events()->getRoundReward(eventId));  // with the furniture bonus
    grant(items);
    return {fillInItems(items, text)};
}

// ---- Videos ----

// Returns the texts of the party's leader. Here, only those about videos are used.
static CollaboCharaEntity getLeaderLines() { return collaboration()->getLines(sugoroku()->getLeadCharaType()); }

SquareReport SugorokuService::offerItemsForVideo(int eventId, int base) {
    _videoOffer = {eventId, base};
    _videoReport = {};
    return {fillInItems(calculateVideoItems(eventId, base), getLeaderLines().video_square_event_item_comment)};
}

// Called when the player has watched a video on a square. Gives the player the event items that were offered for the
// video. Keeps the text about these items until the board's screen can show it.
void SugorokuService::grantItemsForVideo() {
    if (!_videoOffer) return;
    const VideoOffer offer = *_videoOffer;
    _videoOffer.reset();  // so that the items are granted only once
    const std::string text = getEventItemSquareInfo(offer.eventId, EventItemSquareType::Video).text;
    const EventItems items = calculateVideoItems(offer.eventId, offer.base);
    grant(items);
    _videoReport = SquareReport{fillInItems(items, text)};
}

SquareReport SugorokuService::getVideoFailedReport() const { return {getLeaderLines().video_square_failed_comment}; }

// What the leader of the party says when a video that would have brought event items could not be played.
SquareReport SugorokuService::getMissedItemsReport(int eventId, int base) const {
    return {fillInItems(calculateItems(eventId, base), getLeaderLines().video_square_event_item_failed_comment)};
}
