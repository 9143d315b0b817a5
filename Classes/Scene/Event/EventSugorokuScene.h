#pragma once
#include "DataModel/Event/EventItemRewardDTO.h"
#include "Scene/Board/BoardScene.h"

class EventSugorokuMap;

// The screen of an event's board. The party walks laps and collects event items, which earn rewards. A turn that is
// under way when the event ends still counts.
class EventSugorokuScene : public BoardScene {
public:
    explicit EventSugorokuScene(int eventId) : _eventId(eventId) {}
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;

protected:
    int eventId() const { return _eventId; }

    SugorokuMap* makeMap() override;
    CSMapScene* makeHud() override;
    int getBgEffectGroup() const override;
    void showInformation() override;
    bool leaveIfClosed() override;
    void onTapEventBanner(const engine::Value& banner) override;
    void startEffect(GimmickGID gid, const engine::Value& square) override;
    void endEventEffect() override;
    void startVideoEffect(const engine::Value& square) override;
    void onResume() override;
    void onVideoAdRewarded() override;
    void onVideoAdFinished() override;

    virtual const char* usualMusic() const;     // for an event that has no music of its own
    virtual void startEventStartPointEffect();  // the party has completed a lap
    virtual void showPopupEventRule();
    // Grants the rewards for the collected event items, and shows them one after the other.
    virtual void startEventItemRewardEffect(std::function<void(bool wasShown)> then);
    enum class Ad { IfDue, None };
    void walkOnOrEndTurn(Ad ad = Ad::IfDue);  // leaves the board when the turn is over and the event has closed

private:
    bool walkRemainingSteps();
    void leaveEndedEvent();
    void leaveForMaintenance();
    void startEventItemEffect(const engine::Value& square);
    void showItemRewards(std::vector<EventItemRewardDTO> rewards, std::function<void()> then);
    void showVideoReward();
    SceneStackInfo entryOf(SceneType type) const;  // with the parameters that the screen needs

    int _eventId;
    engine::RefPtr<CSSquareCutin> _videoOffer;  // the video square's question; null once it is answered
};
