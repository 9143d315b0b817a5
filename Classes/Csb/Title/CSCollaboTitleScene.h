#pragma once
#include "Csb/Title/CSTitleScene.h"

// The title while a collaboration runs. Its opening is seen whole until its story has been told.
class CSCollaboTitleScene : public CSTitleScene {
public:
    CSCollaboTitleScene();

protected:
    bool canSkipOpening() const override;
};
