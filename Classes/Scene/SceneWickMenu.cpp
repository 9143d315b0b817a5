// SceneWick: opens the screens behind the global menu's buttons and the banners.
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

using namespace engine;
using PWUtils::StringUtil::replaceWord;
using ZutaUtils::ItemUtil::getBonusText;
using enum TransitionPW::Type;

// ---- The global menu ----

void SceneWick::initMenu(int z, int giftPopupZ) {
    _popupZ = giftPopupZ;  // for the gift box, and for all other popups that the menu opens
    _menu = make<CSMenu>();
    _menu->onTapBtn = [this](MenuBtn button) { onTapMenu(button); };
    addChild(_menu, z);
    _menu->playAnimation("default");
    if (scenes()->isMenuOpen()) _menu->showMenu();  // the player comes back from a screen of the menu
}

static bool doesBannerShowCasino() { return !events()->isLatestEventMapOpen() && casino()->isInCasinoTerm(); }

void SceneWick::onTapMenu(MenuBtn button) {
    switch (button) {
    case MenuBtn::Notice: return moveUnlessCurrent(SceneStackInfo(SceneType::Announce));
    case MenuBtn::Gift: openPopup(this, make<CSPopupMenuGift>(), _popupZ); return;
    case MenuBtn::Story:
        return moveUnlessCurrent(SceneStackInfo(SceneType::StoryList, White, StoryListScene::ListType::Goal));
    case MenuBtn::Shop: return moveUnlessCurrent(ShopScene::at(ShopScene::ListType::Gacha));
    case MenuBtn::Clothes: return moveToCharaSelect();
    case MenuBtn::Album: return moveUnlessCurrent(SceneStackInfo(SceneType::Album));
    case MenuBtn::AR: return moveUnlessCurrent(SceneStackInfo(SceneType::AR));
    case MenuBtn::Exchange: return moveUnlessCurrent(SceneStackInfo(SceneType::Exchange));
    case MenuBtn::Setting: return moveUnlessCurrent(SceneStackInfo(SceneType::Setting));
    case MenuBtn::Banner:
        if (doesBannerShowCasino()) return moveToCasino();
        return moveToBoardOfOpenEvent();
    case MenuBtn::Casino: return moveToCasino();
    case MenuBtn::Home: return moveUnlessCurrent(RoomScene::at(RoomScene::StartType::Ordinary));
    case MenuBtn::Map: return moveUnlessCurrent(SceneStackInfo(SceneType::Sugoroku, Cut));
    case MenuBtn::Menu: return;  // the menu itself reacts to this button
    }
}

static SceneStackInfo casinoScreen() { return scenes()->getSceneStackInfoInMoveToCasino(/*transition=*/White); }

void SceneWick::moveUnlessCurrent(const SceneStackInfo& entry) {
    const bool isCurrent = scenes()->getCurrentSceneStackInfo().type == entry.type;
    if (isCurrent) return _menu->hideMenu();
    moveToNextSceneWithSceneStackInfo(entry, /*menuOpen=*/true);
}

// On an event's board, the party has other clothes and another order than on the main board.
void SceneWick::moveToCharaSelect() {
    events()->leaveBoardIfClosed();  // else the player would dress the party of an event that has ended
    using enum CharaSelectScene::Trigger;
    const CharaSelectScene::Trigger party = events()->getIsEventMapMode() ? EventMenu : Menu;
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::CharaSelect, White, party), /*menuOpen=*/true);
}

void SceneWick::moveToCasino() {
    const SceneType current = scenes()->getCurrentSceneStackInfo().type;
    if (current == SceneType::Casino || current == SceneType::Slot) return _menu->hideMenu();
    moveToNextSceneWithSceneStackInfo(casinoScreen(), /*menuOpen=*/true);
}

// The player has tapped the event's banner in the global menu.
void SceneWick::moveToBoardOfOpenEvent() {
    const bool areFilesMissing = player().should_clear_cache;  // set when the game has not found a file
    if (areFilesMissing) {                                     // the restarted game downloads them again
        showAlertAndRestartGame(game()->getWordParam().resource_download_prompt);
        return;
    }
    const int eventId = events()->getOpenEventId();
    if (eventId == 0) return _menu->hideMenu();  // the event has just closed
    const SceneType current = scenes()->getCurrentSceneStackInfo().type;
    const bool isOnEventBoard = current == SceneType::EventSugoroku || current == SceneType::DungeonSugoroku;
    const bool isThereAlready = isOnEventBoard && events()->isPlaying(eventId);
    if (isThereAlready) return _menu->hideMenu();
    moveToEventBoard(/*menuOpen=*/true);
}

// ---- Banners ----

void SceneWick::onTapEventBanner(const Value& banner) {
    using enum BannerAction;
    const int eventId = banner["event_id"].asInt();
    switch (BannerAction(banner["tap_action"].asInt())) {
    case Shop: moveToNextSceneWithSceneStackInfo(ShopScene::at(ShopScene::ListType::Gacha)); break;
    case Standby:  // the event begins soon; CSPopupReview also has a text for this
        openPopup(this, make<CSPopupReview>(CSPopupReview::Type::EventStandby), _popupZ);
        break;
    case Event:
        if (events()->isEventMapOpen(eventId))
            moveToEventBoard();
        else if (eventId != 0)
            moveToNextSceneWithSceneStackInfo(EventInfoScene::at(eventId));
        break;
    case Picture: openPopup(this, make<CSPopupLargeImage>(banner["picture"].asText()), _popupZ); break;
    case Casino:
        // The casino may have closed while the banner was on the screen.
        if (casino()->isInCasinoTerm()) moveToNextSceneWithSceneStackInfo(casinoScreen());
        break;
    case Link: offerWebPage(this, banner["description"].asText(), banner["link"].asText()); break;
    }
}

// ---- Notices ----

// One after the other: closing an announcement opens the next.
void SceneWick::showAnnouncePopup(std::vector<AnnounceDTO> queue, std::function<void(int id)> markSeen,
                                  std::function<void()> done) {
    if (queue.empty()) return notify(done);
    const AnnounceDTO announcement = queue.front();
    queue.erase(queue.begin());
    markSeen(announcement.id);

    auto* popup = make<CSPopupMenuInfo>(announcement, /*showNever=*/true);
    popup->onTapClose = [=, this] { showAnnouncePopup(queue, markSeen, done); };
    popup->onTapEvent = [this](int eventId) { moveToEventInfo(eventId); };
    popup->onTapGacha = [this] { moveToNextSceneWithSceneStackInfo(ShopScene::at(ShopScene::ListType::Gacha)); };
    addChild(popup, _popupZ);
    popup->show();
}

void SceneWick::showLevelUpPopupIfNeeded() {
    const int eventId = events()->getOpenEventId();
    const bool isDungeon = events()->kindOf(eventId).hasFloors;
    if (isDungeon && dungeon()->canBringPartyLevelUp(eventId)) showLevelUpPopup(eventId);
}

void SceneWick::showLevelUpPopup(int eventId, std::function<void()> hidden) {
    auto* popup = make<CSPopupLevelUp>(eventId);
    popup->onHidden = std::move(hidden);
    addChild(popup, topmost);
    popup->show();
}

// The player has bought a pack of coins, which came with these gifts.
void SceneWick::showCoinBonusPopup(const std::vector<BonusItemDTO>& items, std::function<void()> closed) {
    if (items.empty()) return closed();
    std::string list;
    for (const BonusItemDTO& item : items) {
        if (!list.empty()) list += "\n";
        list += getBonusText(item, /*plus=*/false);
    }
    const std::string text = replaceWord(game()->getWordParam().get_coin_bonus_text, "{item_text}", list);
    queueAlert(CSPopupAlert::BtnType::Ok, text)->onTapOkBtn = std::move(closed);
}
