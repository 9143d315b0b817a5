#pragma once
#include "Scene/SceneWick.h"

// The previous screen's music plays on.
class AnnounceScene : public SceneWick {
protected:
    void initUI() override;
};
