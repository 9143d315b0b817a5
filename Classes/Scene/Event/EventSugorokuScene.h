#pragma once
#include "DataModel/Event/EventItemRewardDTO.h"
#include "Scene/Board/BoardScene.h"

class EventSugorokuMap;

// The screen of an event's board. The party walks round after round, and collects items of the event, for which the
// player gets rewards. If the event ends during a turn, the turn still counts.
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
    virtual void startEventStartPointEffect();  // after each round
    virtual void showPopupEventRule();
    // With enough event items, the player gets rewards. Shows the new ones, and then calls `then`.
    virtual void startEventItemRewardEffect(std::function<void(bool wasShown)> then);
    enum class Ad { IfDue, None };  // IfDue: after the turn, an ad can follow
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
    // The popup of a video square, or null.
    engine::RefPtr<CSSquareCutin> _videoOffer;
};
