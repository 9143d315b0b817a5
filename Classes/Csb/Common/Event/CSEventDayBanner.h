#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "Module/UI/BaseCsb.h"

struct EventBaseEntity;

// The label on a large banner that shows the event's period; on the last day, its closing time.
class CSEventDayBanner : public BaseCsb {
public:
    // Colours as the master data writes them, "ff8000".
    CSEventDayBanner(const CommonUnlockEntity& term, std::string outline, std::string title, std::string period,
                     engine::Node* drawn)
        : BaseCsb("eve_Day_banner.csb", drawn), _term(term), _outline(std::move(outline)), _title(std::move(title)),
          _period(std::move(period)) {}
    CSEventDayBanner(const EventBaseEntity& event, engine::Node* drawn);
    bool init() override;
    // The text for a period: `dates`, unless it has no end, closes each week before that, or ends within a day.
    static std::string written(const CommonUnlockEntity& term, const std::string& dates);

private:
    CommonUnlockEntity _term;
    std::string _outline, _title, _period;
};
