#pragma once
#include "DataModel/Room/FurnitureDTO.h"
#include "engine/scene/Node.h"

class RMGimmick;

// Which visitors are grey. GrayUnlessSeen: those in clothes that the player has not seen yet.
enum class GimmickCharaShaderType { None, GrayUnlessSeen, Gray };

// A preview of furniture with its visitors, scaled to fit `area`.
class RMGimmickSample : public engine::Node {
public:
    enum class Gravity { Center, Bottom };
    enum class Visitors { Chosen, Random };  // Chosen: by the master data

    RMGimmickSample(const FurnitureDTO& furniture, engine::Size area, Gravity gravity,
                    Visitors visitors = Visitors::Chosen, GimmickCharaShaderType shader = GimmickCharaShaderType::None)
        : _furniture(furniture), _gravity(gravity), _visitors(visitors), _shader(shader) {
        setSize(area);
    }
    bool init() override;

private:
    void initPositionAndScale();
    void addVisitors();
    void fitIntoArea();

    FurnitureDTO _furniture;
    Gravity _gravity;
    Visitors _visitors;
    GimmickCharaShaderType _shader;
    RMGimmick* _gimmick = nullptr;
};
