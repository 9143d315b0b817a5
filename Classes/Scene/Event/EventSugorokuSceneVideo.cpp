// EventSugorokuScene: the video square, where the player may watch a video for event items.
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "GameEvents.h"
#include "Scene/Event/EventSugorokuScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/AdService.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static bool isVideoSeen() { return game()->getAdSvc()->isRewarded(AdService::VideoRewardType::VideoSquare); }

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

// The player may have closed the offer before the video's reward came. A new turn is not interrupted to show it.
void EventSugorokuScene::showVideoReward() {
    const std::optional<SquareReport> reward = sugoroku()->takeVideoReport();
    if (!reward) return;
    if (_videoOffer) {
        _videoOffer->onHide = nullptr;  // it would end the turn before the reward is shown
        _videoOffer->hide();
        _videoOffer = nullptr;
    } else if (!isAtRest()) {
        return;
    }
    enterPhase(TurnPhase::OnSquare);
    showCutin(SquareType::Event, *reward, _eventId);
}
