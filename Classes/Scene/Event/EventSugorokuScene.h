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
    bool leaveIfEventClosed() override;
    void onTapEventBanner(const engine::Value& banner) override;
    void startEffect(GimmickGID gid, const engine::Value& square) override;
    void endEventEffect() override;
    void startVideoEffect(const engine::Value& square) override;
    void onResume() override;
    void onVideoAdRewarded() override;
    void onVideoAdFinished() override;

    virtual const char* defaultMusic() const;   // the music of an event for which the master data has none
    virtual void startEventStartPointEffect();  // called when the party has completed a lap
    virtual void showPopupEventRule();          // explains how the event is played
    virtual void startEventItemRewardEffect(std::function<void(bool wasShown)> then);  // shows newly earned rewards
    enum class Ad { IfDue, None };            // whether an ad may follow the turn
    void walkOnOrEndTurn(Ad ad = Ad::IfDue);  // the party walks its remaining steps, if it has any

private:
    void listenToMoves();                   // connects the events that lead to other screens
    void onRewardsShown(bool wasAnyShown);  // called when the board has appeared and new rewards have been shown
    bool walkRemainingSteps();              // returns false when the party has no steps left
    void leaveEndedEvent();                 // moves to the event's page, or to the land's board
    void leaveForMaintenance();             // undoes the turn that is under way
    void startEventItemEffect(const engine::Value& square);  // gives the player event items
    void showItemRewards(std::vector<EventItemRewardDTO> rewards, std::function<void()> then);  // one after the other
    void showVideoReward();                                     // shows what the player has got for watching a video
    SceneStackInfo screenWithParameters(SceneType type) const;  // adds the parameters that such a screen needs

    int _eventId;
    // Asks on a video square whether the player wants to watch a video. Null when there is no such question.
    engine::RefPtr<CSSquareCutin> _videoOffer;
};
