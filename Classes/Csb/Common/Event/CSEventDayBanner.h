#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "Module/UI/BaseCsb.h"

struct EventBaseEntity;

// The label on a large banner that says when the event is open or, on the last day, when it closes.
class CSEventDayBanner : public BaseCsb {
public:
    // The colours are hexadecimal, such as "ff8000".
    CSEventDayBanner(const CommonUnlockEntity& period, std::string outlineColor, std::string titleColor,
                     std::string periodColor, engine::Node* layoutNode)
        : BaseCsb("eve_Day_banner.csb", layoutNode), _openPeriod(period), _outlineColor(std::move(outlineColor)),
          _titleColor(std::move(titleColor)), _periodColor(std::move(periodColor)) {}
    CSEventDayBanner(const EventBaseEntity& event, engine::Node* layoutNode);
    bool init() override;
    // Such as "2024/1/31 18:00まで", or another text for a period without an end, or with open days of the week.
    static std::string getPeriodEndText(const CommonUnlockEntity& period);

private:
    CommonUnlockEntity _openPeriod;
    std::string _outlineColor, _titleColor, _periodColor;
};
