#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"
#include <optional>

// The base class of ads that look like a cell of the list in which they appear. An ad is hidden until it has loaded. A
// subclass sets the members that say which nodes of its layout show the ad.
class AdstirInfeedClient : public BaseCsb {
public:
    // `placement` names the place in the game where the ad appears. The table sdk_ids has the ad network's id for this
    // placement. `drawn` is the root of the ad's nodes if another layout contains them already; if it is null, the ad
    // loads its own layout.
    AdstirInfeedClient(std::string layout, std::string placement, engine::Node* drawn = nullptr);
    bool init() override;
    void onEnter() override;
    void onExitTransitionDidStart() override;
    void getAdInfeed();  // requests an ad, and shows it in place of the current one
    void sendImp();      // tells the ad network that the player has seen the ad

protected:
    virtual void updateUI(const NativeAd& ad);  // shows the ad's texts and picture
    // Called when the ad has loaded. Tells the ad network that the player sees the ad. If the ad may still be out of
    // view at that time, override this, and call sendImp() when the ad comes into view.
    virtual void onAdShown() { sendImp(); }

    // The nodes of the layout that show the ad. The subclass sets those that its layout has.
    engine::Text *_title = nullptr, *_description = nullptr;
    engine::Node* _picture = nullptr;  // the ad's picture fills this node
    engine::Widget* _tapArea = nullptr;

private:
    void onAdLoaded(const NativeAd& ad);  // shows the ad, and reports it as seen

    std::string _placement;
    std::optional<NativeAd> _ad;
    bool _hasLeft = false;  // the player has left the screen, so an ad that loads now is not reported as seen
};
