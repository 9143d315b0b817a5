#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"
#include <optional>

// An ad that looks like a cell of its list. Hidden until it has loaded.
class AdstirInfeedClient : public BaseCsb {
public:
    // `placement`: a name in the table sdk_ids. `drawn`: the root of the ad's nodes, if they are part of another
    // layout.
    AdstirInfeedClient(std::string layout, std::string placement, engine::Node* drawn = nullptr);
    bool init() override;
    void onEnter() override;
    void onExitTransitionDidStart() override;
    void getAdInfeed();  // replaces the current ad
    void sendImp();      // reports the ad as seen

protected:
    virtual void updateUI(const NativeAd& ad);
    // An ad that may load out of view overrides this, and calls sendImp() once it is seen.
    virtual void onAdShown() { sendImp(); }

    // The subclass sets those nodes that its layout has.
    engine::Text *_title = nullptr, *_description = nullptr;
    engine::Node* _picture = nullptr;
    engine::Widget* _tapArea = nullptr;

private:
    void onAdLoaded(const NativeAd& ad);

    std::string _placement;
    std::optional<NativeAd> _ad;
    bool _hasLeft = false;
};
