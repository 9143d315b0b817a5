#pragma once
#include "Module/UI/BaseCsb.h"

// When an offer of the medal exchange ends.
class CSExchangeItemDate : public BaseCsb {
public:
    // Deadline: the offer ends for good. Reset: the offer begins anew, and can be bought as often as before.
    enum class Type { Reset, Deadline };

    CSExchangeItemDate(Type type, std::string date)
        : BaseCsb("ClearingHouse_list_03.csb"), _type(type), _date(std::move(date)) {}
    bool init() override;

private:
    Type _type;
    std::string _date;
};
