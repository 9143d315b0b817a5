#pragma once
#include "Csb/EventScene/EventPage.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// An event's rewards. With a ranking, also the player's rank, the "doll tickets" that a good one earns, and the prizes
// for these tickets.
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
    bool hasRanking() const;
    void leave();
    bool leadsToBoard() const;
    void playStory(int storyId);
    void showRule();
    void openRenamePopup();
    void showRankingList();
    bool leaveIfInMaintenance();

    int _eventId;
    // Whether the event was open when the screen was built, or when the player last returned to the app.
    bool _isOpen = false;
    EventPage* _page = nullptr;
};
