#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "Module/UI/BaseCsb.h"

// The small banner that advertises events. In the headers of the board and the rooms, it shows all current banners in
// turn. On an event's own board and in the menu, it shows only one event. A tap sends a GameEvent, and the scene
// decides where the tap leads.
class CSEventBanner : public BaseCsb {
public:
    enum class Type {
        OwnEvent = 0,  // the event on whose board the player is
        Rotating = 1,  // all current banners in turn
        Menu = 2       // an event that is over, but whose rewards can still be collected
    };
    CSEventBanner(Type type, engine::Node* layoutNode) : BaseCsb("eve_gacha_banner.csb", layoutNode), _type(type) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    bool updateBannerImage();  // shows the next banner, and later all others in turn; returns false if there is none
    void updateBannerImage(const std::string& picture);

    void show();
    void showEndedEvent(int eventId);
    void hide();     // only hides a banner of Type::Menu
    void fadeOut();  // the banner also ignores taps

private:
    void stopFadingOut();
    void showRank();
    void onTapEventBtn();
    bool leadsSomewhere(const EventBannerEntity& banner) const;
    const char* getInAnimation(const EventBannerEntity& banner) const;  // returns null for an unknown kind of banner

    Type _type;
    std::vector<EventBannerEntity> _banners;
    std::size_t _nextBanner = 0;
    EventBannerEntity _currentBanner;
};
