#pragma once
#include "Scene/Event/EventSugorokuScene.h"

class CSDungeonAreaCutin;

// The screen of a dungeon floor. The party looks for the boss and fights it: a win leads to the next floor, a loss back
// to the start square, from which the party can return to the previous floor. Each change of floor is a new scene.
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
    void tellStory(int storyId, SceneType returnTo, std::function<void()> told);
    void moveToBackFloor();
    void reloadMap(TransitionPW::Type transition = TransitionPW::Type::Cut);

    bool _hasLost;                             // the last battle was lost
    CSDungeonAreaCutin* _areaCutin = nullptr;  // on a new floor, until it has been played
};
