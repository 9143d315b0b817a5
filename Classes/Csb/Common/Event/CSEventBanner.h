#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "Module/UI/BaseCsb.h"

// The small banner that advertises events. In the headers of the board and the rooms, it shows all current banners in
// turn. On an event's own board and in the menu, it shows only one event. A tap sends a GameEvent, and the scene
// decides where the tap leads.
class CSEventBanner : public BaseCsb {
public:
    enum class Type {
        OwnEvent = 0,  // shows the event on whose board the player is
        Rotating = 1,  // shows all current banners in turn
        Menu = 2       // for the menu: shows an event that is over, but whose rewards can still be collected
    };
    CSEventBanner(Type type, engine::Node* layoutNode) : BaseCsb("eve_gacha_banner.csb", layoutNode), _type(type) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    bool updateBannerImage();  // shows the next banner, and later all others in turn; returns false if there is none
    void updateBannerImage(const std::string& picture);  // shows this picture on the banner

    void show();
    void showEndedEvent(int eventId);  // shows an event whose rewards can still be collected
    void hide();                       // hides a banner of Type::Menu; other banners stay visible
    void fadeOut();                    // makes the banner fade, and ignore taps

private:
    void stopFadingOut();  // makes the banner visible again
    void showRank();       // writes the player's rank in the event on the banner
    void onTapEventBtn();  // sends a GameEvent; the scene then opens what the banner advertises
    bool leadsSomewhere(const EventBannerEntity& banner) const;         // returns whether a tap would lead anywhere now
    const char* getInAnimation(const EventBannerEntity& banner) const;  // returns null for an unknown kind of banner

    Type _type;
    std::vector<EventBannerEntity> _banners;
    std::size_t _nextBanner = 0;
    EventBannerEntity _currentBanner;
};
