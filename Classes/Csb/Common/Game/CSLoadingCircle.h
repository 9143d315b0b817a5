#pragma once
#include "Csb/Common/Game/CSLoading.h"

// The small turning circle that shows while a request to the server runs.
class CSLoadingCircle : public CSLoading {
public:
    CSLoadingCircle() : CSLoading("loading_03.csb") {}
    bool init() override { return BaseCsb::init(); }  // the circle has no "loading" frames to stand at
    static CSLoadingCircle* create(engine::Node* parent);
    void onEnterTransitionDidFinish() override;
};
