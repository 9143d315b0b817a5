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
    int series = player().login_bonus_phase;
    need<Text>(getCsb(), "header/Text_01")->setText(std::to_string(series));
    if (series > 9) need<Text>(getCsb(), "header/Text_02")->setText("第　　 弾");
    _next = addPart<CSBtnNext>(this, need(getCsb(), "header/btm_next"));
    _next->gotoStartFrameAndPause("in");
    _next->onTap = [this] { onTapNext(); };
    initItemList();
    _comment = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_comment"), "login_comment.csb");
    greet();
    return true;
}

// The calendar shows only the days near today.
void CSLoginBonusScene::initItemList() {
    constexpr int around = 9;
    auto series = loginBonus()->getLoginBonusItemInfolist();
    int today = player().login_bonus_day, count = static_cast<int>(series.size());
    _calendar = need<ListView>(getCsb(), "ListView");
    for (int index = std::max(0, today - around); index < std::min(count, today + around + 1); ++index) {
        auto* cell = make<CSLoginBonusItem>(series[index]);
        auto* place = make<Widget>();
        place->setAnchor({0, 0});
        place->setSize(cell->size());
        cell->setPosition({cell->size().width / 2, cell->size().height / 2});
        place->addChild(cell);
        _calendar->append(place);
        if (index == today) _today = cell;
    }
    _calendar->arrange();
    showToday();

    auto special = LoginBonusService::getClosestLimitedItemInfo(series);
    _special = addPart<CSLoginBonusItem>(this, need(getCsb(), "//node_room_furniture"), special);
    _special->setLimitedItemState();
    setDaysLeft(special.day - today);
    if (_daysLeft > 9) need<Text>(getCsb(), "//Text_03")->setText("あと　　 日");
}

// Scrolls yesterday to the front, or to the end of the calendar when too few days follow.
void CSLoginBonusScene::showToday() {
    constexpr int lastDays = 2;
    int today = _calendar->indexOf(_today->parent());
    if (_calendar->count() - today <= lastDays)
        _calendar->jumpTo(100);
    else
        _calendar->jumpToItem(std::max(today - 1, 0));
}

void CSLoginBonusScene::setDaysLeft(int days) {
    _daysLeft = days;
    need<Text>(getCsb(), "//Text_04")->setText(std::to_string(days));
}

void CSLoginBonusScene::greet() {
    auto* leader = make<OutlineGuideChara>(idOf(sugoroku()->getLeadCharaType()));
    need(getCsb(), "node_eve_chara")->addChild(leader);
    leader->show();
    sounds()->playVoice(loginBonus()->getVoicePath(PhraseType::Intro));
    need<Text>(_comment->getCsb(), "comBG_01/Text_01")->setText(loginBonus()->getIntroPhrase());
    _comment->playAnimation("wait", true);
    playAnimation("wait", true);
}

// ---- Taking today's item ----

void CSLoginBonusScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    auto touches = std::make_unique<TouchListener>();
    touches->swallows = true;
    touches->began = [this](Touch&) {
        receive();
        return true;
    };
    setTouchListener(std::move(touches));
    _calendar->onSelected = [this](ListView*, int) { receive(); };  // a tap receives; a drag only scrolls
}

void CSLoginBonusScene::receive() {
    if (std::exchange(_isReceived, true)) return;
    showToday();
    const LoginBonusItemDTO& special = _special->getItemInfo();
    bool isForRoom = special.item.isThing() && special.item_type != GoodsCode::clothes;
    loginBonus()->updateLoginStatus();
    playAnimation("taken");
    sounds()->playVoice(loginBonus()->getVoicePath(isForRoom ? PhraseType::ThingAhead : PhraseType::OtherAhead));
    _today->playGetAnimation([this, isForRoom] {
        setDaysLeft(_daysLeft - 1);
        playAnimation("change");
        if (_daysLeft == 0)
            showSpecialItem();
        else
            tellWhatIsNext(isForRoom);
    });
}

void CSLoginBonusScene::tellWhatIsNext(bool isForRoom) {
    auto type = isForRoom ? PhraseType::ThingAhead : PhraseType::OtherAhead;
    need<Text>(_comment->getCsb(), "comBG_01/Text_01")->setText(loginBonus()->getGetPhrase(type, _daysLeft));
    _comment->playAnimation("change", false, [this] {
        _comment->playAnimation("wait", true);
        _next->playAnimation("in");
    });
}

void CSLoginBonusScene::showSpecialItem() {
    const LoginBonusItemDTO& today = _today->getItemInfo();
    std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::LoginBonus);
    auto* card = make<CSLoginBonusLimitedItem>();
    card->updateUI(today.item, PWUtils::StringUtil::fill(message, {std::to_string(today.day)}));
    card->getBtnNext()->onTap = [this] { onTapNext(); };
    addChild(card);
    card->show([card] { card->getBtnNext()->playAnimation("in"); });
}
