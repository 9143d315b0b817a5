#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "Module/UI/BaseCsb.h"

// The small banner that advertises events. In the headers of the board and the rooms, it shows all current banners in
// turn; on an event's own board and in the menu, only one. A tap sends a GameEvent, and the scene decides where it
// leads.
class CSEventBanner : public BaseCsb {
public:
    // On an event's own board, in the headers of other screens, or in the menu.
    enum class Type { OwnEvent = 0, Rotating = 1, Menu = 2 };
    CSEventBanner(Type type, engine::Node* layoutNode) : BaseCsb("eve_gacha_banner.csb", layoutNode), _type(type) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    // Shows one banner after the other, each for its own time.
    bool updateBannerImage();                            // shows the next banner; false: there is none
    void updateBannerImage(const std::string& picture);  // shows this picture

    void show();                       // plays the animation of the current banner
    void showEndedEvent(int eventId);  // shows an event whose rewards can still be collected
    void hide();                       // for the menu, which has no banner at times; other types stay visible
    void fadeOut();

private:
    void stopFadingOut();
    void showRank();  // shows the player's rank in the event
    void onTapEventBtn();
    bool hasTarget(const EventBannerEntity& banner) const;           // whether a tap would lead anywhere
    const char* animationOf(const EventBannerEntity& banner) const;  // the animation with which the banner appears

    Type _type;
    std::vector<EventBannerEntity> _banners;
    std::size_t _nextIndex = 0;
    EventBannerEntity _current;
};
