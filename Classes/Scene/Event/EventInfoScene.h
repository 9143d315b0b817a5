#pragma once
#include "Csb/EventScene/EventPage.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// The screen that shows an event's rewards. An event with a ranking also has pages for the player's rank, for the "doll
// tickets" that a good rank earns, and for the prizes that the player can get for these tickets.
class EventInfoScene : public SceneWick {
public:
    explicit EventInfoScene(int eventId) : _eventId(eventId) {}
    static SceneStackInfo at(int eventId, TransitionPW::Type transition = TransitionPW::Type::White) {
        return SceneStackInfo(SceneType::EventInfo, transition, eventId);
    }
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    const char* music() const override { return Sound::roadMusic; }
    void initUI() override;
    void onResume() override;

private:
    bool hasRanking() const;      // returns whether the event has a ranking of its players
    void leave();                 // leaves this screen, after a tap on "back"
    bool leadsToBoard() const;    // returns whether "back" leads to the event's board
    void playStory(int storyId);  // moves to the story, after which this screen opens again
    void showRule();              // explains how the event is played
    void openRenamePopup();       // lets the player choose the name that the ranking shows
    void showRankingList();       // lists the best players
    bool leaveIfInMaintenance();  // during maintenance, leaves this screen and returns true

    int _eventId;
    // Whether the event was open at the last check: when the screen was built, or when the player returned to the app.
    bool _isOpen = false;
    EventPage* _page = nullptr;
};
