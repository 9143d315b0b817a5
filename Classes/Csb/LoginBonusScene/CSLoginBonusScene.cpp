#include "Csb/LoginBonusScene/CSLoginBonusScene.h"
#include "Csb/Common/Party/OutlineGuideChara.h"
#include "Csb/LoginBonusScene/CSLoginBonusLimitedItem.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PhraseType = LoginBonusService::PhraseType;

static LoginBonusService* loginBonus() { return game()->getLoginBonusSvc(); }

// Once a day, the player gets the day's item from this calendar. The party's leader stands beside it and speaks.
bool CSLoginBonusScene::init() {
    BaseCsb::init();
    showCalendarNumber();
    _nextButton = addPart<CSBtnNext>(this, need(getCsb(), "header/btm_next"));
    _nextButton->gotoStartFrameAndPause("in");  // hides the button until today's item is received
    _nextButton->onTap = [this] { onTapNext(); };
    initItemList();
    _comment = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_comment"), "login_comment.csb");
    addLeader();
    loopAnimation("wait");
    return true;
}

// Calendars are numbered: after the last day of one, the player gets the next.
void CSLoginBonusScene::showCalendarNumber() {
    const int calendarNumber = player().login_bonus_phase;
    const bool hasTwoDigits = calendarNumber > 9;
    auto* number = need<Text>(getCsb(), "header/Text_01");
    auto* wordsAroundNumber = need<Text>(getCsb(), "header/Text_02");
    number->setText(std::to_string(calendarNumber));
    if (hasTwoDigits) wordsAroundNumber->setText("第　　 弾");  // leaves a wider gap for the number
}

// The list places a node by its corner, but the position of an item is its middle.
static Widget* wrapInCell(CSLoginBonusItem* item) {
    auto* cell = make<Widget>();
    cell->setAnchor({0, 0});
    cell->setSize(item->size());
    item->setPosition({item->size().width / 2, item->size().height / 2});
    cell->addChild(item);
    return cell;
}

void CSLoginBonusScene::initItemList() {
    constexpr int daysAround = 9;
    const std::vector<LoginBonusItemDTO> allDays = loginBonus()->getLoginBonusItems();
    const int lastDay = static_cast<int>(allDays.size()) - 1;
    const int today = player().login_bonus_day;  // counts from 0, as `allDays` does
    const int firstShown = std::max(0, today - daysAround);
    const int lastShown = std::min(lastDay, today + daysAround);
    _calendar = need<ListView>(getCsb(), "ListView");
    for (int day = firstShown; day <= lastShown; ++day) {
        auto* item = make<CSLoginBonusItem>(allDays[day]);
        _calendar->append(wrapInCell(item));
        if (day == today) _today = item;
    }
    scrollToToday();
    // Some days bring a special item. The next one is also shown above the calendar.
    addSpecialItem(LoginBonusService::getClosestLimitedItemInfo(allDays));
}

void CSLoginBonusScene::addSpecialItem(const LoginBonusItemDTO& special) {
    _special = addPart<CSLoginBonusItem>(this, need(getCsb(), "//node_room_furniture"), special);
    _special->setLimitedItemState();
    setDaysLeft(special.day - player().login_bonus_day);
    const bool hasTwoDigits = _daysLeft > 9;
    if (hasTwoDigits) need<Text>(getCsb(), "//Text_03")->setText("あと　　 日");  // leaves a wider gap for the number
}

// Yesterday is at the left edge, and today beside it.
void CSLoginBonusScene::scrollToToday() {
    constexpr int lastDays = 2, endInPercent = 100;
    const int today = _calendar->indexOf(_today->parent());
    const bool isNearEnd = _calendar->count() - today <= lastDays;
    if (isNearEnd)
        // Near its end, the calendar cannot scroll so far that yesterday is at the left edge.
        _calendar->jumpTo(endInPercent);
    else
        _calendar->jumpToItem(std::max(today - 1, 0));
}

void CSLoginBonusScene::setDaysLeft(int days) {
    _daysLeft = days;
    need<Text>(getCsb(), "//Text_04")->setText(std::to_string(days));
}

void CSLoginBonusScene::addLeader() {
    auto* leader = make<OutlineGuideChara>(idOf(sugoroku()->getLeadCharaType()));
    need(getCsb(), "node_eve_chara")->addChild(leader);
    leader->show();
    sounds()->playVoice(loginBonus()->getVoicePath(PhraseType::Intro));
    auto* greeting = need<Text>(_comment->getCsb(), "comBG_01/Text_01");
    greeting->setText(loginBonus()->getIntroPhrase());
    _comment->loopAnimation("wait");
}

// ---- Receiving today's item ----

void CSLoginBonusScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    auto touches = std::make_unique<TouchListener>();
    touches->swallows = true;
    touches->began = [this](Touch&) {
        giveTodaysItem();
        return true;
    };
    setTouchListener(std::move(touches));
    // The listener above gets no touches on the calendar, which needs them for scrolling.
    _calendar->onSelected = [this](ListView*, int) { giveTodaysItem(); };
}

static PhraseType phraseTypeFor(const LoginBonusItemDTO& special) {
    const bool isForRoom = Goods::of(special.item_type).roomItem.has_value();
    return isForRoom ? PhraseType::ThingAhead : PhraseType::OtherAhead;
}

void CSLoginBonusScene::giveTodaysItem() {
    if (_isReceived) return;
    _isReceived = true;
    scrollToToday();
    loginBonus()->updateLoginStatus();  // puts today's item into the gift box
    playAnimation("taken");             // hides the hint to tap
    // The party's leader speaks about the next special item, and not about today's.
    const PhraseType phrase = phraseTypeFor(_special->getItemInfo());
    sounds()->playVoice(loginBonus()->getVoicePath(phrase));
    _today->playGetAnimation([this] { onReceiveAnimationEnded(); });
}

// The player has received today's item, so the next special one is a day closer.
void CSLoginBonusScene::onReceiveAnimationEnded() {
    setDaysLeft(_daysLeft - 1);
    playAnimation("change");  // lets the number of days hop
    const bool isSpecialDay = _daysLeft == 0;
    if (isSpecialDay)
        showSpecialItem();
    else
        announceSpecialItem();
}

// The party's leader says in how many days the next special item comes. Then the player can go on.
void CSLoginBonusScene::announceSpecialItem() {
    auto* words = need<Text>(_comment->getCsb(), "comBG_01/Text_01");
    words->setText(loginBonus()->getGetPhrase(phraseTypeFor(_special->getItemInfo()), _daysLeft));
    _comment->playAnimation("change", [this] {
        _comment->loopAnimation("wait");
        _nextButton->playAnimation("in");
    });
}

// The item is in the gift box already: this card only presents it.
void CSLoginBonusScene::showSpecialItem() {
    const LoginBonusItemDTO& today = _today->getItemInfo();
    const std::string phrase = GiftBoxService::getPhrase(GiftBoxService::Phrase::LoginBonus);
    const std::string message = PWUtils::StringUtil::fill(phrase, {std::to_string(today.day)});
    auto* card = make<CSLoginBonusLimitedItem>();
    card->updateUI(today.item, message);
    card->getBtnNext()->onTap = [this] { onTapNext(); };
    addChild(card);
    card->show([card] { card->getBtnNext()->playAnimation("in"); });
}
