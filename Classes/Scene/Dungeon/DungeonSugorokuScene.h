#pragma once
#include "Scene/Event/EventSugorokuScene.h"

// The screen of a dungeon floor. The party looks for the boss and fights it: a win leads to the next floor, a loss back
// to the start square, from which the party can return to the previous floor. Each change of floor is a new scene.
class DungeonSugorokuScene : public EventSugorokuScene {
public:
    explicit DungeonSugorokuScene(int eventId);
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    SugorokuMap* makeMap() override;
    CSMapScene* makeHud() override;
    SceneStackInfo getMapDetailedScene() const override;
    void showInformation() override;
    void startEventStartPointEffect() override;
    void startEventItemRewardEffect(std::function<void(bool wasShown)> then) override;
    void showPopupEventRule() override;
    void warpCaravanToAnotherArea() override;
    DebugStrip* addDebugBtn() override;

private:
    void startDungeonStartPointEffect();
    void showResumeAlert();
    void showBossCutin();
    void moveToDiceBattle();
    void tellStory(int storyId, SceneType returnTo, std::function<void()> told);
    void moveToBackFloor();
    void reloadMap();

    bool _hasLost;  // the last battle was lost
};
