#pragma once
#include "Element/Ad/AdstirInfeedClient.h"

// An advertisement among the past visits. It takes no room before it has come.
class CSPopupRHListItemInfeed : public AdstirInfeedClient {
public:
    CSPopupRHListItemInfeed() : AdstirInfeedClient("native_list.csb", "NATIVE_COME_ROOM") {}
    bool init() override;

protected:
    void updateUI(const NativeAd& ad) override;
};
