#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"
#include <optional>

// An ad that looks like a cell of the list in which it appears. It is hidden until it has loaded.
class AdstirInfeedClient : public BaseCsb {
public:
    // `placement`: the name of a row in the table sdk_ids. `drawn`: the root of the ad's nodes if another layout
    // contains them already; null: the ad loads its own layout.
    AdstirInfeedClient(std::string layout, std::string placement, engine::Node* drawn = nullptr);
    bool init() override;
    void onEnter() override;
    void onExitTransitionDidStart() override;
    void getAdInfeed();  // requests an ad, and shows it in place of the current one
    void sendImp();      // tells the ad network that the player has seen the ad

protected:
    virtual void updateUI(const NativeAd& ad);
    // If the ad may still be out of view when it has loaded, override this, and call sendImp() when it comes into view.
    virtual void onAdShown() { sendImp(); }

    // The nodes that show the ad. The subclass sets those that its layout has.
    engine::Text *_title = nullptr, *_description = nullptr;
    engine::Node* _picture = nullptr;  // the ad's picture fills this node
    engine::Widget* _tapArea = nullptr;

private:
    void onAdLoaded(const NativeAd& ad);

    std::string _placement;
    std::optional<NativeAd> _ad;
    bool _hasLeft = false;  // the player has left the screen
};
