#pragma once
#include "Scene/Game/TitleScene.h"
#include "Service/Story/TutorialService.h"

// The title, as long as the tutorial is not finished: it goes on where the player was.
class TutorialTitleScene : public TitleScene {
public:
    bool init() override;

protected:
    void moveNextScene() override;

private:
    engine::RefPtr<TutorialService> _tutorial = engine::make<TutorialService>();
};
