// EventSugorokuScene: the video square, where the player may watch a video for event items.
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "GameEvents.h"
#include "Scene/Event/EventSugorokuScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/AdService.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static bool isVideoSeen() { return game()->getAdSvc()->isRewarded(AdService::VideoRewardType::VideoSquare); }

// On a video square, a cut-in offers the player event items for watching a video, and plays the video. After that,
// showVideoReward() puts another cut-in with the items in its place, and the turn ends when the player has seen them.
// If the player refuses the video, the turn ends at once.
void EventSugorokuScene::startVideoEffect(const Value& square) {
    constexpr const char* eventItems = "I";  // the board's map has a letter for each type of reward
    if (square["reward_type"].asText() != eventItems) return endEventEffect();
    _videoOffer = showCutin(SquareType::EventVideo, {}, _eventId);
    _videoOffer->updateEventVideoUI(sugoroku()->offerItemsForVideo(_eventId, square["earnings"].asInt()));
    // The player has refused. After a video, the offer closes without this callback.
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

// Called when a video has ended. Shows the event items that the player has got for it. The ad network may confirm the
// video late. A player who has begun a new turn by then has the items, but is not told, so as not to be interrupted.
void EventSugorokuScene::showVideoReward() {
    const std::optional<SquareReport> reward = sugoroku()->takeVideoReport();
    if (!reward) return;                        // the player has got no items, or has seen them already
    const bool isVideoTurnOver = !_videoOffer;  // the offer stays open until the turn on the video square ends
    const bool isInNewTurn = isVideoTurnOver && !isBetweenTurns();
    if (isInNewTurn) return;
    if (_videoOffer) closeVideoOffer();
    enterPhase(TurnPhase::OnSquare);  // no new turn before the player has seen the reward
    showCutin(SquareType::Event, *reward, _eventId);
}
