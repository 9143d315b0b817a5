#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "Module/UI/BaseCsb.h"

struct EventBaseEntity;

// The label on a large banner that says when the event is open. On the last day, it says when the event closes.
class CSEventDayBanner : public BaseCsb {
public:
    // The colours are written as in the master data: "ff8000".
    CSEventDayBanner(const CommonUnlockEntity& term, std::string outlineColor, std::string titleColor,
                     std::string periodColor, engine::Node* layoutNode)
        : BaseCsb("eve_Day_banner.csb", layoutNode), _term(term), _outlineColor(std::move(outlineColor)),
          _titleColor(std::move(titleColor)), _periodColor(std::move(periodColor)) {}
    CSEventDayBanner(const EventBaseEntity& event, engine::Node* layoutNode);
    bool init() override;
    // Returns what the label says about the period. That is usually `dates`, the first and last day as a text. There
    // are other texts for a period that has no end, is about to end, or is only open on some days of the week.
    static std::string getPeriodText(const CommonUnlockEntity& term, const std::string& dates);

private:
    CommonUnlockEntity _term;
    std::string _outlineColor, _titleColor, _periodColor;
};
