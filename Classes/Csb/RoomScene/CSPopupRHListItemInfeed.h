#pragma once
#include "Element/Ad/AdstirInfeedClient.h"

// An ad among the rows of the visit history. It takes no room until an ad has loaded.
class CSPopupRHListItemInfeed : public AdstirInfeedClient {
public:
    CSPopupRHListItemInfeed() : AdstirInfeedClient("native_list.csb", "NATIVE_COME_ROOM") {}
    bool init() override;

protected:
    void updateUI(const NativeAd& ad) override;
};
