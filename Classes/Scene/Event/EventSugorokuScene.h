#pragma once
#include "DataModel/Event/EventItemRewardDTO.h"
#include "Scene/Board/BoardScene.h"

class EventSugorokuMap;

// An event's board, on which the party walks round after round, and collects event items, which bring rewards. A turn
// still counts if the event ends during it.
class EventSugorokuScene : public BoardScene {
public:
    explicit EventSugorokuScene(int eventId) : _eventId(eventId) {}
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    int eventId() const { return _eventId; }

    SugorokuMap* makeMap() override;
    CSMapScene* makeHud() override;
    int getBgEffectGroup() const override;
    void showInformation() override;
    bool leaveIfEventClosed() override;
    void onTapEventBanner(const engine::Value& banner) override;
    void startEffect(GimmickGID gid, const engine::Value& square) override;
    void endEventEffect() override;
    void startVideoEffect(const engine::Value& square) override;
    void onResume() override;
    void onVideoAdRewarded() override;
    void onVideoAdFinished() override;

    virtual const char* defaultMusic() const;   // for events whose own music is not in the master data
    virtual void startEventStartPointEffect();  // called when the party comes to the board's start square
    virtual void showPopupEventRule();
    virtual void startEventItemRewardEffect(std::function<void(bool wasShown)> then);
    enum class Ad { IfDue, None };  // after the turn
    void walkRemainingStepsOrEndTurn(Ad ad = Ad::IfDue);

private:
    void restoreRemainingSteps();
    void subscribeToScreenChanges();
    void onRewardsClosed(bool hadRewards);
    bool walkRemainingSteps();  // false: there are none
    void leaveEndedEvent();
    void leaveForMaintenance();
    void startEventItemEffect(const engine::Value& square);
    void showItemRewards(std::vector<EventItemRewardDTO> rewards, std::function<void()> then);
    void closeVideoOffer();
    void showVideoReward();
    SceneStackInfo createSceneStackInfo(SceneType type) const;

    int _eventId;
    engine::RefPtr<CSSquareCutin> _videoOffer;  // on a video square
};
