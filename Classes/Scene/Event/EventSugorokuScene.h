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

    virtual const char* defaultMusic() const;  // returns the music for events whose own music is not in the master data
    virtual void startEventStartPointEffect();  // starts the effect of the start square, after each round
    virtual void showPopupEventRule();          // explains how the event is played
    // With enough event items, the player gets rewards. Shows the new ones, and then calls `then`.
    virtual void startEventItemRewardEffect(std::function<void(bool wasShown)> then);
    enum class Ad { IfDue, None };                        // IfDue: after the turn, an ad can follow
    void walkRemainingStepsOrEndTurn(Ad ad = Ad::IfDue);  // called when the square's effect is over

private:
    void restoreRemainingSteps();     // gives the party the steps that it had left when the player left the board
    void subscribeToScreenChanges();  // subscribes to the GameEvents that lead to other screens
    // Called when the board has appeared, and the player has closed all new rewards, if there were any (`hadRewards`).
    void onRewardsClosed(bool hadRewards);
    bool walkRemainingSteps();  // returns false if the party has no steps left
    // Leaves the board of an event that is over. Leads to the event's page if the event has a ranking, else to the main
    // board.
    void leaveEndedEvent();
    void leaveForMaintenance();                              // leaves the board, and undoes the turn that is under way
    void startEventItemEffect(const engine::Value& square);  // gives the player event items
    // Shows the rewards one after the other, and then calls `then`.
    void showItemRewards(std::vector<EventItemRewardDTO> rewards, std::function<void()> then);
    void closeVideoOffer();  // closes the popup of a video square without ending the turn
    void showVideoReward();  // shows what the player has got for watching a video
    // Returns the navigation entry for a screen of this type, with the parameters that the screen needs.
    SceneStackInfo createSceneStackInfo(SceneType type) const;

    int _eventId;
    // The popup of a video square, which asks whether the player wants to watch a video. Null while this popup is
    // closed.
    engine::RefPtr<CSSquareCutin> _videoOffer;
};
