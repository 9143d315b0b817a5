#pragma once
#include "Module/UI/BaseCsb.h"

// How many doll tickets the player has, and until when they can be spent. A good rank in an event brings them; they buy
// dolls (a kind of furniture) and clothes.
class CSEventInfoRankRewardExchange : public BaseCsb {
public:
    explicit CSEventInfoRankRewardExchange(int eventId) : BaseCsb("eve_list2_1.csb"), _eventId(eventId) {}
    bool init() override;

private:
    void updateTicketCount();

    int _eventId;
};
