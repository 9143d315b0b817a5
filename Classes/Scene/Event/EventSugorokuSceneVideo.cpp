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
    if (square["reward_type"].asText() != "I") return endEventEffect();
    _videoOffer = showCutin(SquareType::EventVideo, {}, _eventId);
    _videoOffer->updateEventVideoUI(sugoroku()->offerVideoItems(_eventId, square["earnings"].asInt()));
    _videoOffer->onHide = [this] {
        _videoOffer = nullptr;
        comeToRest();
    };
    _videoOffer->onVideoFailed = [this] { CSPopupInterstitialVideoFailedAd::open(this, Ads); };
}

void EventSugorokuScene::onVideoAdRewarded() {
    if (_videoOffer && isVideoSeen()) _videoOffer->lockPlayVideoAdBtn();
}

void EventSugorokuScene::onVideoAdFinished() {
    if (isVideoSeen()) showVideoReward();
}

// The offer may have been closed during the video; a turn in progress is not interrupted to show what it paid.
void EventSugorokuScene::showVideoReward() {
    auto reward = sugoroku()->takeVideoReport();
    if (!reward) return;
    if (auto offer = std::exchange(_videoOffer, nullptr)) {
        offer->onHide = nullptr;
        offer->hide();
    } else if (!isAtRest()) {
        return;
    }
    enter(Turn::OnSquare);
    showCutin(SquareType::Event, *reward, _eventId);
}
