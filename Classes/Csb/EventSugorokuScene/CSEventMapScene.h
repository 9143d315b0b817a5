#pragma once
#include "Csb/EventSugorokuScene/CSEventPoint.h"
#include "Csb/SugorokuScene/Map/CSMapScene.h"

// What is in front of an event's board. The header shows the player's event items and the event's banner, where that of
// the usual board shows money and destination.
class CSEventMapScene : public CSMapScene {
public:
    explicit CSEventMapScene(int eventId) : CSEventMapScene(eventId, "eve_map_scene3.csb") {}

protected:
    CSEventMapScene(int eventId, std::string layout) : CSMapScene(std::move(layout)), _eventId(eventId) {}
    void initHeaderUI(engine::Node* header) override;
    virtual void onUpdateValue();  // when the player's items have changed
    int eventId() const { return _eventId; }

private:
    void showItemCount();

    int _eventId;
    CSEventPoint* _itemCounter = nullptr;
};
