#include "Scene/Casino/ExchangeScene.h"
#include "Csb/ExchangeScene/CSPopupExchange.h"
#include "Csb/InteriorScene/CSPopupInterior.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Scene/Event/EventInfoScene.h"
#include "SceneManager.h"
#include "Service/Story/StoryInvokeService.h"
#include "engine/base/Value.h"

using namespace engine;

static constexpr int menuZ = 1, popupZ = 2;

static Scene* buildExchange(const SceneStackInfo& entry) {
    return make<ExchangeScene>(entry.get<ExchangeScene::Tab>(0));
}

static const SceneManager::Builder exchange(SceneType::Exchange, {.returnsFromMenu = true}, buildExchange);

// The player exchanges casino medals, or tickets from events, for items.
void ExchangeScene::initUI() {
    SceneWick::initUI();
    auto* screen = make<CSExchangeScene>(_tab);
    screen->onTapReturn = [this] { moveToBackScene(); };
    screen->onTapTab = [](Tab tab) {
        // Notes the open tab: when the player comes back from the menu or another screen, the same one is open again.
        scenes()->setGlobalMenuSceneStackInfoIfNeeded(
            SceneStackInfo(SceneType::Exchange, TransitionPW::Type::White, tab));
    };
    addChild(screen);
    initMenu(menuZ, popupZ);
}

// The lists send these events when the player taps an item, or the link to an event.
void ExchangeScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen(GameEvent::showPopupExchange, [this](const CasinoExchangeItemDTO& offer) { showPopupExchange(offer); });
    listen(GameEvent::showPopupItem, [this](const MakeOverItemDTO& item) {
        openPopup(this, make<CSPopupInterior>(item, /*isViewOnly=*/true), popupZ);
    });
    listen(GameEvent::moveToEventInfo,
           [this](int eventId) { moveToNextSceneWithSceneStackInfo(EventInfoScene::at(eventId)); });
}

void ExchangeScene::showPopupExchange(const CasinoExchangeItemDTO& offer) {
    auto* popup = make<CSPopupExchange>(offer);
    popup->onExchanged = [this, offer] { showPopupStartStoryIfNeeded(offer); };
    openPopup(this, popup, popupZ);
}

// Called when the player has exchanged medals for an item. If it is a story, asks whether to play it now. The player
// can also find it in the menu later.
void ExchangeScene::showPopupStartStoryIfNeeded(const CasinoExchangeItemDTO& offer) {
    const bool isStory = offer.exchangeItem.item_type == GoodsCode::story;
    if (!isStory) return;
    auto* question = make<CSPopupAlert>(
        CSPopupAlert::BtnType::DecideClose,
        "ストーリーを再生しますか？\n（ストーリーはメニュー>\nストーリー>イベントから\nいつでも確認できます）");
    question->onTapOkBtn = [this, story = offer.exchangeItem.param] {
        stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Casino, StorySceneOrigin::ParamType::StoryId,
                                           story, SceneType::Exchange);
        moveScene(SceneStackInfo(SceneType::Story, TransitionPW::Type::White));
    };
    openPopup(this, question, popupZ);
}
