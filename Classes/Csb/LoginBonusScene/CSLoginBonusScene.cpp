#include "Csb/LoginBonusScene/CSLoginBonusScene.h"
#include "Csb/Common/Party/OutlineGuideChara.h"
#include "Csb/LoginBonusScene/CSLoginBonusLimitedItem.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Shop/GiftBoxService.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PhraseType = LoginBonusService::PhraseType;

static LoginBonusService* loginBonus() { return game()->getLoginBonusSvc(); }

bool CSLoginBonusScene::init() {
    BaseCsb::init();
    const int series = player().login_bonus_phase;  // the calendars are numbered
    const bool hasTwoDigits = series > 9;
    need<Text>(getCsb(), "header/Text_01")->setText(std::to_string(series));
    if (hasTwoDigits) need<Text>(getCsb(), "header/Text_02")->setText("第　　 弾");  // a wider gap for the number
    _next = addPart<CSBtnNext>(this, need(getCsb(), "header/btm_next"));
    _next->gotoStartFrameAndPause("in");
    _next->onTap = [this] { onTapNext(); };
    initItemList();
    _comment = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_comment"), "login_comment.csb");
    addLeader();
    return true;
}

// Returns a cell for the list, with the item in the middle. An item alone would be drawn around the cell's corner.
static Widget* wrapInCell(CSLoginBonusItem* item) {
    auto* cell = make<Widget>();
    cell->setAnchor({0, 0});
    cell->setSize(item->size());
    item->setPosition({item->size().width / 2, item->size().height / 2});
    cell->addChild(item);
    return cell;
}

// Fills the calendar with the days around today, and shows the next special item above it.
void CSLoginBonusScene::initItemList() {
    constexpr int daysAround = 9;  // how many days the calendar shows before today, and how many after it
    const std::vector<LoginBonusItemDTO> series = loginBonus()->getLoginBonusItemInfolist();
    const int lastOfSeries = static_cast<int>(series.size()) - 1;
    const int today = player().login_bonus_day;
    const int firstShown = std::max(0, today - daysAround);
    const int lastShown = std::min(lastOfSeries, today + daysAround);
    _calendar = need<ListView>(getCsb(), "ListView");
    for (int day = firstShown; day <= lastShown; ++day) {
        auto* item = make<CSLoginBonusItem>(series[day]);
        _calendar->append(wrapInCell(item));
        if (day == today) _today = item;
    }
    _calendar->arrange();
    scrollToToday();
    addSpecialItem(LoginBonusService::getClosestLimitedItemInfo(series));
}

// The next special item is shown above the calendar, with the number of days until the player can receive it.
void CSLoginBonusScene::addSpecialItem(const LoginBonusItemDTO& special) {
    _special = addPart<CSLoginBonusItem>(this, need(getCsb(), "//node_room_furniture"), special);
    _special->setLimitedItemState();
    setDaysLeft(special.day - player().login_bonus_day);
    const bool hasTwoDigits = _daysLeft > 9;
    if (hasTwoDigits) need<Text>(getCsb(), "//Text_03")->setText("あと　　 日");  // a wider gap for the number
}

// The visible part of the calendar begins with yesterday. In the last days it ends with the last day instead.
void CSLoginBonusScene::scrollToToday() {
    constexpr int lastDays = 2, endInPercent = 100;
    const int today = _calendar->indexOf(_today->parent());
    const bool isNearEnd = _calendar->count() - today <= lastDays;
    if (isNearEnd)
        _calendar->jumpTo(endInPercent);
    else
        _calendar->jumpToItem(std::max(today - 1, 0));
}

void CSLoginBonusScene::setDaysLeft(int days) {
    _daysLeft = days;
    need<Text>(getCsb(), "//Text_04")->setText(std::to_string(days));
}

// The party's leader, who greets the player.
void CSLoginBonusScene::addLeader() {
    auto* leader = make<OutlineGuideChara>(idOf(sugoroku()->getLeadCharaType()));
    need(getCsb(), "node_eve_chara")->addChild(leader);
    leader->show();
    sounds()->playVoice(loginBonus()->getVoicePath(PhraseType::Intro));
    auto* greeting = need<Text>(_comment->getCsb(), "comBG_01/Text_01");
    greeting->setText(loginBonus()->getIntroPhrase());
    _comment->loopAnimation("wait");
    loopAnimation("wait");
}

// ---- Receiving today's item ----

// Lets a tap anywhere give the player today's item.
void CSLoginBonusScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    auto touches = std::make_unique<TouchListener>();
    touches->swallows = true;
    touches->began = [this](Touch&) {
        receive();
        return true;
    };
    setTouchListener(std::move(touches));
    // Touches on the calendar do not reach that listener, since a drag there scrolls.
    _calendar->onSelected = [this](ListView*, int) { receive(); };
}

// What the leader says about the next special item. There are words for things that the player can put into a room, and
// words for all others.
static PhraseType phraseAbout(bool isForRoom) { return isForRoom ? PhraseType::ThingAhead : PhraseType::OtherAhead; }

// Gives the player today's item. If it is the special item, it is also shown on a large card. On other days the leader
// speaks of the next special item.
void CSLoginBonusScene::receive() {
    if (_isReceived) return;
    _isReceived = true;
    scrollToToday();
    const LoginBonusItemDTO& special = _special->getItemInfo();
    const bool isForRoom = special.item.isRoomItemOrClothes() && special.item_type != GoodsCode::clothes;
    loginBonus()->updateLoginStatus();  // puts today's item into the gift box
    playAnimation("taken");
    sounds()->playVoice(loginBonus()->getVoicePath(phraseAbout(isForRoom)));
    _today->playGetAnimation([this, isForRoom] {
        setDaysLeft(_daysLeft - 1);
        playAnimation("change");
        const bool isSpecialDay = _daysLeft == 0;
        if (isSpecialDay)
            showSpecialItem();
        else
            announceSpecialItem(isForRoom);
    });
}

// The leader says in how many days the special item comes.
void CSLoginBonusScene::announceSpecialItem(bool isForRoom) {
    auto* words = need<Text>(_comment->getCsb(), "comBG_01/Text_01");
    words->setText(loginBonus()->getGetPhrase(phraseAbout(isForRoom), _daysLeft));
    _comment->playAnimation("change", [this] {
        _comment->loopAnimation("wait");
        _next->playAnimation("in");
    });
}

// Called when today's item is the special one. Shows it on a large card, with a button to go on.
void CSLoginBonusScene::showSpecialItem() {
    const LoginBonusItemDTO& today = _today->getItemInfo();
    const std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::LoginBonus);
    auto* card = make<CSLoginBonusLimitedItem>();
    card->updateUI(today.item, PWUtils::StringUtil::fill(message, {std::to_string(today.day)}));
    card->getBtnNext()->onTap = [this] { onTapNext(); };
    addChild(card);
    card->show([card] { card->getBtnNext()->playAnimation("in"); });
}
