#pragma once
#include "Scene/Game/TitleScene.h"
#include "Service/Story/TutorialService.h"

// The title screen for players who have not finished the tutorial. From here, the tutorial goes on at the point that
// the player had reached.
class TutorialTitleScene : public TitleScene {
public:
    bool init() override;

protected:
    void moveNextScene() override;

private:
    engine::RefPtr<TutorialService> _tutorial = engine::make<TutorialService>();
};
