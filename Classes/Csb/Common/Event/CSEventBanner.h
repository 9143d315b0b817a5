#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "Module/UI/BaseCsb.h"

// The small banner that advertises events. In the headers of the board and the rooms, it shows all current banners in
// turn; on an event's own board and in the menu, only one. A tap sends a GameEvent, and the scene decides where it
// leads.
class CSEventBanner : public BaseCsb {
public:
    enum class Type {
        OwnEvent = 0,  // shows the event on whose board the player is
        Rotating = 1,  // shows all current banners in turn
        Menu = 2       // shows an event that is over, but whose rewards can still be collected
    };
    CSEventBanner(Type type, engine::Node* layoutNode) : BaseCsb("eve_gacha_banner.csb", layoutNode), _type(type) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    // Shows the next banner, and after some seconds the one after it, and so on. Returns false if there is no banner.
    bool updateBannerImage();
    void updateBannerImage(const std::string& picture);  // shows this picture

    void show();                       // makes the current banner appear
    void showEndedEvent(int eventId);  // shows an event whose rewards can still be collected
    void hide();                       // hides a banner of Type::Menu; other banners stay visible
    void fadeOut();                    // makes the banner fade, and ignore taps

private:
    void stopFadingOut();  // makes the banner visible again
    void showRank();
    void onTapEventBtn();                                        // called for a tap on the banner: sends a GameEvent
    bool leadsSomewhere(const EventBannerEntity& banner) const;  // returns whether a tap would lead anywhere now
    const char* getInAnimation(const EventBannerEntity& banner) const;  // returns null for no animation

    Type _type;
    std::vector<EventBannerEntity> _banners;
    std::size_t _nextBanner = 0;
    EventBannerEntity _currentBanner;
};
