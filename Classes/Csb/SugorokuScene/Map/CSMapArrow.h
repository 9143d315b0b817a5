#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Road.h"
#include "engine/ui/Panel.h"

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
