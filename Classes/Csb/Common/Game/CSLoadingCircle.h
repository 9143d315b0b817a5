#pragma once
#include "Csb/Common/Game/CSLoading.h"

// The small turning circle during a request to the server.
class CSLoadingCircle : public CSLoading {
public:
    CSLoadingCircle() : CSLoading("loading_03.csb") {}
    bool init() override { return BaseCsb::init(); }  // its layout lacks the animation that CSLoading::init() needs
    static CSLoadingCircle* create(engine::Node* parent);
    void onEnterTransitionDidFinish() override;
};
