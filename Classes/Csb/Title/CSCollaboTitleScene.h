#pragma once
#include "Csb/Title/CSTitleScene.h"

// The title while a collaboration runs. Its opening cannot be skipped until the collaboration's story has been shown.
class CSCollaboTitleScene : public CSTitleScene {
public:
    CSCollaboTitleScene();

protected:
    bool canSkipOpening() const override;
};
