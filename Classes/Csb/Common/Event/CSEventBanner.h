#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "Module/UI/BaseCsb.h"

// The scene handles taps.
class CSEventBanner : public BaseCsb {
public:
    enum class Type {
        OwnEvent = 0,  // the event on whose board the player is
        Rotating = 1,  // all current banners in turn, in the headers of the board and the rooms
        Menu = 2       // an event that is over, but whose rewards can still be collected
    };
    CSEventBanner(Type type, engine::Node* layoutNode) : BaseCsb("eve_gacha_banner.csb", layoutNode), _type(type) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    bool updateBannerImage();  // shows the next banner, and later the others in turn; false if there is none
    void updateBannerImage(const std::string& picture);

    void show();
    void showEndedEvent(int eventId);
    void hide();     // does nothing unless this is a banner of Type::Menu
    void fadeOut();  // ignores taps at once

private:
    void stopFadingOut();
    void showRank();
    void onTapEventBtn();
    bool leadsSomewhere(const EventBannerEntity& banner) const;
    const char* getInAnimation(const EventBannerEntity& banner) const;

    Type _type;
    std::vector<EventBannerEntity> _banners;
    std::size_t _nextBanner = 0;
    EventBannerEntity _currentBanner;
};
