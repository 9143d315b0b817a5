// EventSugorokuScene: the video square, where the player may watch a video for event items.
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "GameEvents.h"
#include "Scene/Event/EventSugorokuScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/AdService.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static bool isVideoSeen() { return game()->getAdSvc()->isRewarded(AdService::VideoRewardType::VideoSquare); }

// Offers the player event items for watching a video. Without the video, the turn ends.
void EventSugorokuScene::startVideoEffect(const Value& square) {
    const bool givesEventItems = square["reward_type"].asText() == "I";
    if (!givesEventItems) return endEventEffect();
    _videoOffer = showCutin(SquareType::EventVideo, {}, _eventId);
    _videoOffer->updateEventVideoUI(sugoroku()->offerVideoItems(_eventId, square["earnings"].asInt()));
    _videoOffer->onHide = [this] {
        _videoOffer = nullptr;
        endTurn();
    };
    _videoOffer->onVideoFailed = [this] { CSPopupInterstitialVideoFailedAd::open(this, Ads); };
}

void EventSugorokuScene::onVideoAdRewarded() {
    if (_videoOffer && isVideoSeen()) _videoOffer->lockPlayVideoAdBtn();
}

void EventSugorokuScene::onVideoAdFinished() {
    if (isVideoSeen()) showVideoReward();
}

// Shows the event items that a video has brought. The reward may come late, when the player has closed the offer
// already. If a new turn is under way by then, the player does not see it.
void EventSugorokuScene::showVideoReward() {
    const std::optional<SquareReport> reward = sugoroku()->takeVideoReport();
    if (!reward) return;
    const bool isInNewTurn = !_videoOffer && !isBetweenTurns();
    if (isInNewTurn) return;
    if (_videoOffer) {
        _videoOffer->onHide = nullptr;  // else the turn would end before the player has seen the reward
        _videoOffer->hide();
        _videoOffer = nullptr;
    }
    enterPhase(TurnPhase::OnSquare);
    showCutin(SquareType::Event, *reward, _eventId);
}
