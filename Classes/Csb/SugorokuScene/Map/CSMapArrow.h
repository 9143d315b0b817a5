#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Road.h"
#include "engine/ui/Panel.h"

// An arrow on the board. Roads run in four directions, and there is a picture of an arrow for each direction.
class CSMapArrow : public BaseCsb {
public:
    explicit CSMapArrow(CaravanDirection direction);
    bool init() override;
    void setPinkImage();  // marks the way to the goal
    engine::Panel* getCollision() const { return _collision; }

private:
    CaravanDirection _direction;
    engine::Panel* _collision = nullptr;
};
