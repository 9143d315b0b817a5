// EventSugorokuScene: the video square, where the player may watch a video for event items.
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "GameEvents.h"
#include "Scene/Event/EventSugorokuScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/AdService.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static bool isVideoSeen() { return game()->getAdSvc()->isRewarded(AdService::VideoRewardType::VideoSquare); }

// On a video square, a cut-in offers the player event items for watching a video. The cut-in plays the video itself,
// and then onVideoAdFinished() shows the items.
void EventSugorokuScene::startVideoEffect(const Value& square) {
    constexpr const char* eventItems = "I";  // the board's map has a letter for each type of reward
    if (square["reward_type"].asText() != eventItems) return endEventEffect();
    _videoOffer = showCutin(SquareType::EventVideo, {}, _eventId);
    _videoOffer->updateEventVideoUI(sugoroku()->offerItemsForVideo(_eventId, square["earnings"].asInt()));
    // The player has refused. After a video, closeVideoOffer() has removed this callback.
    _videoOffer->onHide = [this] {
        _videoOffer = nullptr;
        endTurn();
    };
    // If no video can be played, another ad earns the same items.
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

// Shows which event items a video has brought. The ad network may confirm the video so late that the player is in the
// next turn, which is not interrupted: the player just has the items.
void EventSugorokuScene::showVideoReward() {
    const std::optional<SquareReport> reward = sugoroku()->takeVideoReport();
    if (!reward) return;
    const bool isVideoTurnOver = !_videoOffer;  // the offer stays open until the turn on the video square ends
    const bool isInNewTurn = isVideoTurnOver && !isBetweenTurns();
    if (isInNewTurn) return;
    if (_videoOffer) closeVideoOffer();
    enterPhase(TurnPhase::OnSquare);  // no new turn before the player has seen the reward
    showCutin(SquareType::Event, *reward, _eventId);
}
