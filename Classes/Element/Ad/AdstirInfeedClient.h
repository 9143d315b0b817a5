#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"
#include <optional>

// An ad that stands in a list as if it were one of its rows. It is unseen until there is one. A derived row names the
// nodes of its layout that the ad fills.
class AdstirInfeedClient : public BaseCsb {
public:
    // `place` is one of sdk_ids.
    AdstirInfeedClient(std::string layout, std::string place, engine::Node* drawn = nullptr);
    bool init() override;
    void onEnter() override;
    void onExitTransitionDidStart() override;
    void getAdInfeed();      // asks for an ad, which takes the place of the last one
    virtual void sendImp();  // the player sees it

protected:
    virtual void updateUI(const NativeAd& ad);

    engine::Text *_title = nullptr, *_description = nullptr;  // either may be missing, as the next two
    engine::Node* _picture = nullptr;
    engine::Widget* _tapped = nullptr;

private:
    std::string _place;
    std::optional<NativeAd> _ad;
    bool _hasLeft = false;  // an ad that comes now is seen by nobody, and must not count
};
