#include "Scene/Story/TutorialTitleScene.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/Shop/ShopScene.h"
#include "SceneManager.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerService.h"
#include "Service/Story/StoryInvokeService.h"

using namespace engine;
using Phase = TutorialService::Phase;

static const SceneManager::Builder title(SceneType::TutorialTitle, {},
                                         [](const SceneStackInfo&) { return make<TutorialTitleScene>(); });

bool TutorialTitleScene::init() {
    TitleScene::init();
    _tutorial->proceedTutorial(Phase::NewPlayer);
    return true;
}

// Where the tutorial begins or, if the player has left the game before its end, goes on.
static SceneStackInfo screenOf(Phase phase) {
    using enum SceneType;
    using Transition = TransitionPW::Type;
    using RoomStart = RoomScene::StartType;
    switch (phase) {
    case Phase::Prologue: return SceneStackInfo(TutorialStory);
    case Phase::Roulette: return SceneStackInfo(TutorialRoulette);
    case Phase::CharaSelect: return SceneStackInfo(TutorialCharaSelect);
    case Phase::OpenMap:
    case Phase::ThrowDice:
    case Phase::Walk:
    case Phase::GoHome: return SceneStackInfo(TutorialSugoroku, Transition::Cut);
    case Phase::Map: return SceneStackInfo(TutorialMapDetailed);
    case Phase::OpenShop:
    case Phase::MeetVisitor:
    case Phase::SeeOff: return SceneStackInfo(TutorialRoom, Transition::Cut, RoomStart::Ordinary);
    case Phase::BuyFurniture: return SceneStackInfo(TutorialShop, Transition::White, ShopScene::ListType::Interior);
    case Phase::PlaceFurniture: {
        const auto bought = rooms()->getFurnituireListForRoom();
        if (bought.empty()) return SceneStackInfo(TutorialRoom, Transition::Cut, RoomStart::Ordinary);
        return SceneStackInfo(TutorialRoom, Transition::Cut, RoomStart::PlacementWithItem, bought.front());
    }
    default: return SceneStackInfo(Sugoroku);
    }
}

static void preparePrologue() {
    constexpr int firstDestination = 1;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Prologue,
                                       StorySceneOrigin::ParamType::DestinationId, firstDestination, SceneType::Title);
}

// Called when the player has tapped the start button. The tutorial begins or, after a restart of the game, goes on
// where the player left it. But the game must not begin before the server has given the player an id.
void TutorialTitleScene::moveNextScene() {
    const bool isRegistered = api()->hasInitialzedUserData();
    if (!isRegistered) {
        api()->requestGeneralActionLog(tamberlink::LogType::NoUserAfterTutorial);
        showAlertAndMoveToLogoScene(game()->getWordParam().init_user_data_failed_text);
        return;
    }
    if (api()->getIsBanned()) return showAlertAndMoveToSettingScene();

    _tutorial->proceedTutorial(Phase::Title);  // a new player goes on to the next phase; all others stay in theirs
    // The party may have ended its first walk just before a restart of the game. The walk must not bring money twice.
    _tutorial->skipFinishedWalk();
    if (_tutorial->getPhase() == Phase::Prologue) preparePrologue();
    moveToNextSceneWithSceneStackInfo(screenOf(_tutorial->getPhase()));
}
