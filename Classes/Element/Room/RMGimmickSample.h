#pragma once
#include "DataModel/FurnitureDTO.h"
#include "engine/scene/Node.h"

class RMGimmick;

// A preview of furniture, with those who come for it, as large as fits into an area.
class RMGimmickSample : public engine::Node {
public:
    enum class Gravity { Center, Bottom };
    // Who sits on it: those who look best there, or some who may come; these in grey, or those whose clothes the player
    // has not seen yet.
    enum class Visitors { Best, Any, AnyUnseenGray, AnyGray };

    RMGimmickSample(const FurnitureDTO& furniture, engine::Size area, Gravity gravity,
                    Visitors visitors = Visitors::Best)
        : _furniture(furniture), _gravity(gravity), _visitors(visitors) {
        setSize(area);
    }
    bool init() override;
    RMGimmick* getGimmick() const { return _gimmick; }

private:
    void place();
    void addVisitors();

    FurnitureDTO _furniture;
    Gravity _gravity;
    Visitors _visitors;
    RMGimmick* _gimmick = nullptr;
};
