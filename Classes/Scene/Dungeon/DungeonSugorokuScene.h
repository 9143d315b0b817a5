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
    void showNewsAndResumeBattle();
    void startDungeonStartPointEffect();
    void showResumeAlert();
    void showBossCutin();
    void moveToDiceBattle();
    void startBattle();
    void goOnAfterBattle();
    // At the story's end, calls `ended`, and moves to `returnTo`.
    void playStory(int storyId, SceneType returnTo, std::function<void()> ended);
    void moveToBackFloor();
    void reloadMap(TransitionPW::Type transition = TransitionPW::Type::Cut);

    bool _hasLost;                             // the party has just lost a battle
    CSDungeonAreaCutin* _areaCutin = nullptr;  // covers a new floor with its name
};
