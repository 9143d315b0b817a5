#pragma once
#include "DataModel/EventExchangeClothesDTO.h"
#include "DataModel/EventExchangeItemDTO.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"

// The rows of an event's pages about its doll tickets. While the event runs, they show what the tickets will buy; then
// they sell it.

// Clothes on their wearers, and dolls as they stand in a room; as many as the layout has places.
class CSEventInfoRankRewardCatalogClothes : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogClothes(int eventId) : BaseCsb("eve_list_2_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};

class CSEventInfoRankRewardCatalogItem : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogItem(int eventId) : BaseCsb("eve_list_2_3.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};

// How many tickets the player has, and until when they count.
class CSEventInfoRankRewardExchange : public BaseCsb {
public:
    explicit CSEventInfoRankRewardExchange(int eventId) : BaseCsb("eve_list2_1.csb"), _eventId(eventId) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void updateTicketCount();

    int _eventId;
};

// For so many days after the event; null when nobody knows.
engine::Node* makeExchangeTermRow(int eventId);

// What is for sale, in rows of three.
engine::Widget* makeClothesGrid(int eventId, std::function<void(const EventExchangeClothesDTO&)> selected);
engine::Widget* makeFurnitureGrid(int eventId, std::function<void(const EventExchangeItemDTO&)> selected);
