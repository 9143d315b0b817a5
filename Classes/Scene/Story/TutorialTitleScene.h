#pragma once
#include "Scene/Game/TitleScene.h"
#include "Service/Story/TutorialService.h"

// The title screen while the tutorial is unfinished. It resumes the tutorial where the player left it.
class TutorialTitleScene : public TitleScene {
public:
    bool init() override;

protected:
    void moveNextScene() override;

private:
    engine::RefPtr<TutorialService> _tutorial = engine::make<TutorialService>();
};
