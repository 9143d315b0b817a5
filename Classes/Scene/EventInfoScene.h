#pragma once
#include "Csb/EventScene/EventPages.h"
#include "Scene/SceneWick.h"

// The pages of an event: its rewards, and with a ranking also the player's place, the doll tickets and what they buy.
class EventInfoScene : public SceneWick {
public:
    explicit EventInfoScene(int eventId);
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    void onResume() override;

private:
    void initPage(EventPage* page);
    void back();
    void playStory(int story);
    void showRule();
    void showRename();
    void showRankingList();
    bool isInMaintenance();  // then it moves there

    int _eventId;
    CSEventInfoScene* _page = nullptr;  // null for a small event
};
