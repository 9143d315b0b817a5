#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "Module/UI/BaseCsb.h"

// The small banner that advertises events. In the headers of the board and the rooms, it shows all current banners in
// turn; on an event's own board and in the menu, only one. A tap sends a GameEvent, and the scene decides where it
// leads.
class CSEventBanner : public BaseCsb {
public:
    enum class Type { OwnEvent = 0, Rotating = 1, Menu = 2 };
    CSEventBanner(Type type, engine::Node* drawn) : BaseCsb("eve_gacha_banner.csb", drawn), _type(type) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    // Shows the next banner, and goes on to the one after it when its time is over. Returns false when there is none.
    bool updateBannerImage();
    void updateBannerImage(const std::string& picture);

    void show();
    void showRewarding(int eventId);  // for an event that is over, but whose rewards can still be collected
    void hide();                      // only has an effect on Type::Menu
    void fadeOut();

private:
    void showRank();
    void onTapEventBtn();
    bool canShow(const EventBannerEntity& banner) const;
    const char* animationOf(const EventBannerEntity& banner) const;

    Type _type;
    std::vector<EventBannerEntity> _banners;
    std::size_t _nextIndex = 0;
    EventBannerEntity _current;
};
