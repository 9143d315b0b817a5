// EventSugorokuScene: the video square, where the player may watch a video for event items.
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "GameEvents.h"
#include "Scene/Event/EventSugorokuScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/AdService.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static bool isVideoSeen() { return game()->getAdSvc()->isRewarded(AdService::VideoRewardType::VideoSquare); }

// On a video square, a cut-in offers the player event items for watching a video. If the player refuses, the turn ends.
// If not, the cut-in plays the video, onVideoAdFinished() shows the items, and the turn ends after that.
void EventSugorokuScene::startVideoEffect(const Value& square) {
    constexpr const char* eventItems = "I";  // the board's map has a letter for each type of reward
    if (square["reward_type"].asText() != eventItems) return endEventEffect();
    _videoOffer = showCutin(SquareType::EventVideo, {}, _eventId);
    _videoOffer->updateEventVideoUI(sugoroku()->offerItemsForVideo(_eventId, square["earnings"].asInt()));
    // Only called if the player refuses: after a video, closeVideoOffer() has removed this callback.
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

// Tells the player which event items a video has brought. The ad network may confirm the video so late that the player
// has begun the next turn. That turn goes on undisturbed: the player has the items, but is not told.
void EventSugorokuScene::showVideoReward() {
    const std::optional<SquareReport> reward = sugoroku()->takeVideoReport();
    if (!reward) return;  // the player has got no items, or has seen them already
    // The offer stays open until the turn on the video square ends.
    const bool isVideoTurnOver = !_videoOffer;
    const bool isInNewTurn = isVideoTurnOver && !isBetweenTurns();
    if (isInNewTurn) return;
    // The party is still on the video square, or the player has not thrown the die again yet.
    if (_videoOffer) closeVideoOffer();
    enterPhase(TurnPhase::OnSquare);  // no new turn before the player has seen the reward
    showCutin(SquareType::Event, *reward, _eventId);
}
