#pragma once
#include "Scene/Event/EventSugorokuScene.h"

class CSDungeonAreaCutin;

// A floor of a dungeon, on which the party has to find the boss and fight it. A win leads to the next floor, a loss
// back to the start square, from where the party can return to the previous floor. Each floor opens this screen anew.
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
    void playStory(int storyId, SceneType returnTo, std::function<void()> ended);
    void moveToBackFloor();
    void reloadMap(TransitionPW::Type transition = TransitionPW::Type::Cut);

    bool _hasLost;                             // the party comes from a lost battle
    CSDungeonAreaCutin* _areaCutin = nullptr;  // covers a new floor with its name
};
