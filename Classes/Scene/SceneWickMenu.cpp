// SceneWick: where the global menu and the banners lead.
#include "Csb/AnnounceScene/CSPopupMenuInfo.h"
#include "Csb/Common/Dungeon/CSPopupLevelUp.h"
#include "Csb/Common/Game/CSPopupReview.h"
#include "Csb/Common/Game/WebPageOffer.h"
#include "Csb/Common/Shop/CSPopupMenuGift.h"
#include "Csb/EventScene/CSPopupLargeImage.h"
#include "DataModel/Event/BannerAction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Scene/Event/EventInfoScene.h"
#include "Scene/Party/CharaSelectScene.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/SceneWick.h"
#include "Scene/Shop/ShopScene.h"
#include "Scene/Story/StoryListScene.h"
#include "SceneManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/ItemUtil.h"
#include "Utils/StringUtil.h"
#include <map>

using namespace engine;
using PWUtils::StringUtil::replaceWord;
using ZutaUtils::ItemUtil::getBonusText;
using enum TransitionPW::Type;

// ---- The global menu ----

void SceneWick::initMenu(int z, int giftPopupZ) {
    _popupZ = giftPopupZ;
    _menu = make<CSMenu>();
    _menu->onTapBtn = [this](MenuBtn button) { onTapMenu(button); };
    addChild(_menu, z);
    _menu->playAnimation("default");
    if (scenes()->isMenuOpen()) _menu->showMenu();
}

void SceneWick::onTapMenu(MenuBtn button) {
    static const std::map<MenuBtn, SceneStackInfo> ways = {
        {MenuBtn::Notice, SceneStackInfo(SceneType::Announce)},
        {MenuBtn::Story, SceneStackInfo(SceneType::StoryList, White, StoryListScene::ListType::Goal)},
        {MenuBtn::Shop, ShopScene::at(ShopScene::ListType::Gacha)},
        {MenuBtn::Album, SceneStackInfo(SceneType::Album)},
        {MenuBtn::AR, SceneStackInfo(SceneType::AR)},
        {MenuBtn::Exchange, SceneStackInfo(SceneType::Exchange)},
        {MenuBtn::Setting, SceneStackInfo(SceneType::Setting)},
        {MenuBtn::Home, RoomScene::at(RoomScene::StartType::Ordinary)},
        {MenuBtn::Map, SceneStackInfo(SceneType::Sugoroku, Cut)},
    };
    if (auto way = ways.find(button); way != ways.end()) return moveUnlessCurrent(way->second);

    bool isEvent = events()->isLatestEventMapOpen();
    if (button == MenuBtn::Gift) {
        openPopup(this, make<CSPopupMenuGift>(), _popupZ);
    } else if (button == MenuBtn::Clothes) {
        using enum CharaSelectScene::Trigger;
        events()->leaveClosedBoard();
        auto trigger = events()->getIsEventMapMode() ? EventMenu : Menu;
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::CharaSelect, White, trigger), true);
    } else if (button == MenuBtn::Casino || (button == MenuBtn::Banner && !isEvent && casino()->isInCasinoTerm())) {
        moveToCasino();
    } else if (button == MenuBtn::Banner) {
        moveToOpenEvent();
    }
}

// On that screen already, only closes the menu.
void SceneWick::moveUnlessCurrent(const SceneStackInfo& entry) {
    if (scenes()->getCurrentSceneStackInfo().type == entry.type) return _menu->hideMenu();
    moveToNextSceneWithSceneStackInfo(entry, true);
}

void SceneWick::moveToCasino() {
    SceneType current = scenes()->getCurrentSceneStackInfo().type;
    if (current == SceneType::Casino || current == SceneType::Slot) return _menu->hideMenu();
    moveToNextSceneWithSceneStackInfo(scenes()->getSceneStackInfoInMoveToCasino(White), true);
}

void SceneWick::moveToOpenEvent() {
    if (player().should_clear_cache) {
        showAlertAndStartOverIfOnline(game()->getWordParam().resource_download_prompt);
        return;
    }
    const SceneType here = scenes()->getCurrentSceneStackInfo().type;
    const bool isOnBoard = here == SceneType::EventSugoroku || here == SceneType::DungeonSugoroku;
    const int event = events()->getOpenEventId();
    if (event == 0 || (isOnBoard && events()->isPlaying(event))) return _menu->hideMenu();
    moveToEventBoard(true);
}

// ---- Banners ----

void SceneWick::onTapEventBanner(const Value& banner) {
    using enum BannerAction;
    int eventId = banner["event_id"].asInt();
    switch (BannerAction(banner["tap_action"].asInt())) {
    case Shop: moveToNextSceneWithSceneStackInfo(ShopScene::at(ShopScene::ListType::Gacha)); break;
    case Standby: openPopup(this, make<CSPopupReview>(CSPopupReview::Type::EventStandby), _popupZ); break;
    case Event:
        if (events()->isEventMapOpen(eventId))
            moveToEventBoard();
        else if (eventId != 0)
            moveToNextSceneWithSceneStackInfo(EventInfoScene::at(eventId));
        break;
    case Picture: openPopup(this, make<CSPopupLargeImage>(banner["picture"].asText()), _popupZ); break;
    case Casino:
        if (casino()->isInCasinoTerm())  // the banner may have outlasted it
            moveToNextSceneWithSceneStackInfo(scenes()->getSceneStackInfoInMoveToCasino(White));
        break;
    case Link: offerWebPage(this, banner["description"].asText(), banner["link"].asText()); break;
    }
}

// ---- Notices ----

void SceneWick::showAnnouncePopup(std::vector<AnnounceDTO> queue, void (AnnounceService::*setWatched)(int id),
                                  std::function<void()> done) {
    if (queue.empty()) return notify(done);
    (game()->getAnnounceSvc()->*setWatched)(queue.front().id);
    auto* popup = make<CSPopupMenuInfo>(queue.front(), true);
    queue.erase(queue.begin());
    popup->onTapClose = [=, this] { showAnnouncePopup(queue, setWatched, done); };
    popup->onTapEvent = [this](int eventId) { moveToEventInfo(eventId); };
    popup->onTapGacha = [this] { moveToNextSceneWithSceneStackInfo(ShopScene::at(ShopScene::ListType::Gacha)); };
    addChild(popup, _popupZ);
    popup->show();
}

void SceneWick::showLevelUpPopupIfNeeded() {
    int event = events()->getOpenEventId();
    if (events()->kindOf(event).hasFloors && dungeon()->canBringPartyLevelUp(event)) showLevelUpPopup(event);
}

void SceneWick::showLevelUpPopup(int eventId, std::function<void()> hidden) {
    auto* popup = make<CSPopupLevelUp>(eventId);
    popup->onHidden = std::move(hidden);
    addChild(popup, topmost);
    popup->show();
}

void SceneWick::showCoinBonusPopup(const std::vector<BonusItemDTO>& items, std::function<void()> closed) {
    if (items.empty()) return closed();
    std::string list;
    for (const BonusItemDTO& item : items) {
        int count = item.item_type == GoodsCode::clothes ? item.clothes.chara_id : item.param;
        list += (list.empty() ? "" : "\n") + getBonusText(item.item_type, count, item.displayName, false);
    }
    auto text = replaceWord(game()->getWordParam().get_coin_bonus_text, "{item_text}", list);
    queueAlert(CSPopupAlert::BtnType::Ok, text)->onTapOkBtn = std::move(closed);
}
