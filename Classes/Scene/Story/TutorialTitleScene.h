#pragma once
#include "Scene/Game/TitleScene.h"
#include "Service/Story/TutorialService.h"

// Players who have not finished the tutorial go on with it from here.
class TutorialTitleScene : public TitleScene {
public:
    bool init() override;

protected:
    void moveNextScene() override;

private:
    engine::RefPtr<TutorialService> _tutorial = engine::make<TutorialService>();
};
