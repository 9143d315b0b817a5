#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"
#include <optional>

// The base of ads that look like a row of the list in which they appear. It is hidden until an ad has loaded. A
// subclass sets the members that say which nodes of its layout show the ad.
class AdstirInfeedClient : public BaseCsb {
public:
    // `place` says where in the game the ad appears. The table sdk_ids has the ad network's id for each place.
    AdstirInfeedClient(std::string layout, std::string place, engine::Node* drawn = nullptr);
    bool init() override;
    void onEnter() override;
    void onExitTransitionDidStart() override;
    void getAdInfeed();  // requests an ad, which replaces the current one
    void sendImp();      // reports that the player has seen the ad

protected:
    virtual void updateUI(const NativeAd& ad);     // shows the ad's texts and picture
    virtual void sendImpOnceSeen() { sendImp(); }  // called when an ad has loaded; by default, that counts as seen

    // The nodes of the layout that show the ad. The subclass sets those that its layout has.
    engine::Text *_title = nullptr, *_description = nullptr;
    engine::Node* _picture = nullptr;
    engine::Widget* _tapped = nullptr;

private:
    void onAdLoaded(const NativeAd& ad);

    std::string _place;
    std::optional<NativeAd> _ad;
    bool _hasLeft = false;  // the player has left the screen: an ad that loads now must not be reported as seen
};
