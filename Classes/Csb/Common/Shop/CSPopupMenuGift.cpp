#include "Csb/Common/Shop/CSPopupMenuGift.h"
#include "Csb/Common/Shop/CSGiftRow.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/News/NotiService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include <algorithm>

using namespace engine;

bool CSPopupMenuGift::init() {
    BasePopup::init();
    _gifts = game()->getGiftBoxSvc()->getGiftDTOList();
    _list = need<TableView>(getCsb(), "Goal_popup_BG/ListView");
    _list->cellCount = [this] { return static_cast<int>(_gifts.size()); };
    _list->cellSize = [this](int index) { return CSGiftRow::getRowSize(_gifts[index]); };
    _list->cellAt = [this](int index) { return makeRow(index); };
    _list->reload();
    const std::string daysKept = std::to_string(game()->getCommonParam().save_term);
    auto* deletionNotice = need<Text>(getCsb(), "Goal_popup_BG/Text_02");
    deletionNotice->setText(PWUtils::StringUtil::fill("%d日以上経過したアイテムは自動的に削除されます", {daysKept}));
    addButton("//btn_close", [this] { hide(); });
    addButton("//btn_GetAll", [this] { receiveAllGifts(); });
    updateHeaderUI();  // locks this button if there is nothing left to receive
    return true;
}

// Called when a gift scrolls into view. Its row takes the cell of one that has left the view.
Node* CSPopupMenuGift::makeRow(int index) {
    Node* cell = _list->reusableCell();
    if (!cell) cell = make<Node>();
    cell->removeAllChildren();
    auto* row = make<CSGiftRow>(_gifts[index], index);
    row->onTapReceive = [this](int tappedIndex) { receiveGift(tappedIndex); };
    cell->addChild(row);
    return cell;
}

void CSPopupMenuGift::show(std::function<void()> shown) {
    game()->getNotiSvc()->updateGiftNewStatus(false);
    BasePopup::show(std::move(shown));
}

// A gift may have raised the level of the party in a dungeon, which the screen below then shows.
void CSPopupMenuGift::hide(std::function<void()> hidden) {
    BasePopup::hide([hidden = std::move(hidden)] {
        if (hidden) hidden();
        dispatchEvent(GameEvent::showLevelUpPopup);
    });
}

void CSPopupMenuGift::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::updateGiftboxUi, [this] { updateUI(); });
}

void CSPopupMenuGift::receiveGift(int index) {
    constexpr float updateDelay = 0.3f;
    _busyScreen.emplace(this);
    game()->getGiftBoxSvc()->receiveItem(_gifts[index], updateDelay);
}

// Receiving many gifts makes the screen stand still for a while, so the loading circle has to appear before that.
void CSPopupMenuGift::receiveAllGifts() {
    constexpr float untilCircleAppears = 0.3f, updateDelay = 0.5f;
    _busyScreen.emplace(this);
    scheduleOnce(this, "delay_receive_all_item", untilCircleAppears,
                 [this] { game()->getGiftBoxSvc()->receiveAllItem(_gifts, updateDelay); });
}

void CSPopupMenuGift::updateUI() {
    _busyScreen.reset();
    _gifts = GiftBoxService::getCurrentState(_gifts);
    updateHeaderUI();
    _list->reload();
}

void CSPopupMenuGift::updateHeaderUI() {
    const bool areAllReceived = std::ranges::all_of(_gifts, &GiftDTO::is_received);
    if (!areAllReceived) return;
    getButtonWick("//btn_GetAll")->lock(/*showsLockedPicture=*/true);
    need<Text>(getCsb(), "Goal_popup_BG/Text_02")->setText("全て受け取り済みです");  // "all received"
}
