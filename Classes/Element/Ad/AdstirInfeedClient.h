#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"
#include <optional>

// The base of ads that appear in a list like one of its rows. It is hidden until an ad has loaded. A subclass names the
// nodes of its layout that the ad fills.
class AdstirInfeedClient : public BaseCsb {
public:
    // `place` is a name in the table sdk_ids.
    AdstirInfeedClient(std::string layout, std::string place, engine::Node* drawn = nullptr);
    bool init() override;
    void onEnter() override;
    void onExitTransitionDidStart() override;
    void getAdInfeed();  // requests an ad, which replaces the current one
    void sendImp();      // reports that the player has seen the ad

protected:
    virtual void updateUI(const NativeAd& ad);
    virtual void sendImpOnceSeen() { sendImp(); }  // as soon as it has loaded, if it is in view by then

    engine::Text *_title = nullptr, *_description = nullptr;  // these and the next two may be null
    engine::Node* _picture = nullptr;
    engine::Widget* _tapped = nullptr;

private:
    std::string _place;
    std::optional<NativeAd> _ad;
    bool _hasLeft = false;  // an ad that arrives now is not seen, and must not count
};
