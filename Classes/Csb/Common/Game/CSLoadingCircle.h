#pragma once
#include "Csb/Common/Game/CSLoading.h"

// Turns until the server answers.
class CSLoadingCircle : public CSLoading {
public:
    CSLoadingCircle() : CSLoading("loading_03.csb") {}
    bool init() override { return BaseCsb::init(); }  // its layout lacks the animation that CSLoading::init() needs
    static CSLoadingCircle* create(engine::Node* parent);
    void onEnterTransitionDidFinish() override;
};
