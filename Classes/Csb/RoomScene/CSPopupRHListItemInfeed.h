#pragma once
#include "Element/Ad/AdstirInfeedClient.h"

// An ad in the list of a room's past visits. Until it has loaded, its row has no height.
class CSPopupRHListItemInfeed : public AdstirInfeedClient {
public:
    CSPopupRHListItemInfeed() : AdstirInfeedClient("native_list.csb", "NATIVE_COME_ROOM") {}
    bool init() override;

protected:
    void updateUI(const NativeAd& ad) override;
};
