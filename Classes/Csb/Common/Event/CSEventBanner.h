#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "Module/UI/BaseCsb.h"

// The small banner that advertises events. In the headers of the board and the rooms it goes through all that is on at
// present; an event's own board and the menu keep it at one picture. A tap tells the scene where the player wants to
// go.
class CSEventBanner : public BaseCsb {
public:
    enum class Type { OwnEvent = 0, Rotating = 1, Menu = 2 };
    CSEventBanner(Type type, engine::Node* drawn) : BaseCsb("eve_gacha_banner.csb", drawn), _type(type) {}
    bool init() override;
    void onExitTransitionDidStart() override;

    // Shows the next banner, and goes on by itself from then. False: there is none, and the place stays empty.
    bool updateBannerImage();
    void updateBannerImage(const std::string& picture);

    void show();
    void hide();  // only the menu's
    void fadeOut();

private:
    void showRank();
    void onTapEventBtn();
    bool canShow(const EventBannerEntity& banner) const;
    const char* animationOf(const EventBannerEntity& banner) const;

    Type _type;
    std::vector<EventBannerEntity> _banners;
    std::size_t _next = 0;
    EventBannerEntity _current;
};
