#pragma once
#include "Scene/Event/EventSugorokuScene.h"

class CSDungeonAreaCutin;

// The screen of a floor of a dungeon. The party has to find the boss and fight it. After a win, the party goes on to
// the next floor. After a loss, it is back on the start square, from where it can return to the previous floor. Each
// change of the floor opens this screen anew.
class DungeonSugorokuScene : public EventSugorokuScene {
public:
    DungeonSugorokuScene(int eventId, bool hasLost) : EventSugorokuScene(eventId), _hasLost(hasLost) {}
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    SugorokuMap* makeMap() override;
    CSMapScene* makeHud() override;
    SceneStackInfo getMapDetailedScene() const override;
    const char* defaultMusic() const override;
    void showInformation() override;
    void startEffect(GimmickGID gid, const engine::Value& square) override;
    void startEventStartPointEffect() override;
    void startEventItemRewardEffect(std::function<void(bool wasShown)> then) override;
    void showPopupEventRule() override;
    void warpCaravanToAnotherArea() override;
    DebugStrip* addDebugBtn() override;

private:
    void showNewsAndResumeBattle();       // if a battle was interrupted, it goes on after the news
    void startDungeonStartPointEffect();  // offers the way back to the previous floor
    void showResumeAlert();               // tells the player that an interrupted battle goes on now
    void showBossCutin();                 // shows a picture of the boss, and then starts the battle
    void moveToDiceBattle();              // starts the boss's battle, or continues it where it was interrupted
    void startBattle();                   // plays the boss's first story, if there is one, and then moves to the battle
    void goOnAfterBattle();  // plays the boss's last story, if there is one, and then moves to the next floor
    // Moves to the story's screen. At its end, calls `ended` and returns to the screen `returnTo`.
    void playStory(int storyId, SceneType returnTo, std::function<void()> ended);
    void moveToBackFloor();                                                   // moves the party to the previous floor
    void reloadMap(TransitionPW::Type transition = TransitionPW::Type::Cut);  // shows the party's new floor

    bool _hasLost;  // the party has just lost a battle, and the player may still choose to return to the previous floor
    CSDungeonAreaCutin* _areaCutin = nullptr;  // covers a new floor with its name; null when the player has seen it
};
