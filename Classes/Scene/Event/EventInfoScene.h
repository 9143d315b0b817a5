#pragma once
#include "Csb/EventScene/EventPage.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// The screen with an event's pages: its rewards and, with a ranking, also the player's rank, the doll tickets and what
// they buy.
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
    void back();
    void playStory(int story);
    void showRule();
    void showRename();
    void showRankingList();
    bool leaveIfInMaintenance();

    int _eventId;
    bool _isOpen = false;  // the event, when the player last came here or back to the game
    EventPage* _page = nullptr;
};
