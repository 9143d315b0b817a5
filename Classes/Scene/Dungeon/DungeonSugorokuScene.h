#pragma once
#include "Scene/Event/EventSugorokuScene.h"

class CSDungeonAreaCutin;

// The screen of a dungeon floor. The party has to find the boss and fight it. After a win it goes on to the next floor;
// after a loss it is back on the start square, from where it can return to the previous floor. A change of floor opens
// a new scene.
class DungeonSugorokuScene : public EventSugorokuScene {
public:
    DungeonSugorokuScene(int eventId, bool hasLost) : EventSugorokuScene(eventId), _hasLost(hasLost) {}
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    SugorokuMap* makeMap() override;
    CSMapScene* makeHud() override;
    SceneStackInfo getMapDetailedScene() const override;
    const char* usualMusic() const override;
    void showInformation() override;
    void startEffect(GimmickGID gid, const engine::Value& square) override;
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
    void playStory(int storyId, SceneType returnTo,
                   std::function<void()> ended);  // `ended` is called before the return
    void moveToBackFloor();
    void reloadMap(TransitionPW::Type transition = TransitionPW::Type::Cut);

    bool _hasLost;  // the last battle; false once the player has been asked whether to go back
    CSDungeonAreaCutin* _areaCutin = nullptr;  // with the name of a new floor, until it is played
};
