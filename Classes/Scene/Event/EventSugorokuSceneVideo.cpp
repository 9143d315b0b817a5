// EventSugorokuScene: the video square, where the player may watch a video for event items.
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "GameEvents.h"
#include "Scene/Event/EventSugorokuScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/AdService.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static bool isVideoSeen() { return game()->getAdSvc()->isRewarded(AdService::VideoRewardType::VideoSquare); }

// On a video square, a cut-in offers the player event items for watching a video. If the player refuses, it closes, and
// the turn ends. After a video, showVideoReward() replaces it by a second cut-in, which shows the items, and the turn
// ends when the second one closes.
void EventSugorokuScene::startVideoEffect(const Value& square) {
    constexpr const char* eventItems = "I";  // the board's map has a letter for each type of reward
    if (square["reward_type"].asText() != eventItems) return endEventEffect();
    _videoOffer = showCutin(SquareType::EventVideo, {}, _eventId);
    _videoOffer->updateEventVideoUI(sugoroku()->offerItemsForVideo(_eventId, square["earnings"].asInt()));
    // Called only if the player refuses: after a video, closeVideoOffer() first removes this callback.
    _videoOffer->onHide = [this] {
        _videoOffer = nullptr;
        endTurn();
    };
    // If no video can be played, the player sees another ad, and gets the same items for it.
    _videoOffer->onVideoFailed = [this] { CSPopupInterstitialVideoFailedAd::open(this, /*z=*/Ads); };
}

void EventSugorokuScene::onVideoAdRewarded() {
    if (_videoOffer && isVideoSeen()) _videoOffer->lockPlayVideoAdBtn();
}

void EventSugorokuScene::onVideoAdFinished() {
    if (isVideoSeen()) showVideoReward();
}

// Does not end the turn, as the player has not seen the reward yet.
void EventSugorokuScene::closeVideoOffer() {
    _videoOffer->onHide = nullptr;  // this callback would end the turn
    _videoOffer->hide();
    _videoOffer = nullptr;
}

// Shows the event items that the player has got for watching a video on a video square. The ad network may confirm the
// video late, when the player has already begun a new turn. Then the player has the items, but sees nothing here, as
// this would interrupt the turn.
void EventSugorokuScene::showVideoReward() {
    const std::optional<SquareReport> reward = sugoroku()->takeVideoReport();
    if (!reward) return;  // the player has got no items, or has seen them already
    // The cut-in that has offered the video stays open until the turn on the video square ends.
    const bool isVideoTurnOver = !_videoOffer;
    const bool isInNewTurn = isVideoTurnOver && !isBetweenTurns();
    if (isInNewTurn) return;
    if (_videoOffer) closeVideoOffer();
    enterPhase(TurnPhase::OnSquare);  // no new turn before the player has seen the reward
    showCutin(SquareType::Event, *reward, _eventId);
}
