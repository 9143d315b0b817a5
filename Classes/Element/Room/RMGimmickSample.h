#pragma once
#include "DataModel/Room/FurnitureDTO.h"
#include "engine/scene/Node.h"

class RMGimmick;

// Which visitors of a preview are grey: none, those in clothes that the player has not seen yet, or all.
enum class GimmickCharaShaderType { None, GrayUnlessSeen, Gray };

// A preview of furniture with its visitors, scaled to fit an area.
class RMGimmickSample : public engine::Node {
public:
    enum class Gravity { Center, Bottom };  // where in the area the furniture is
    enum class Visitors { Best, Any };      // the visitors whom the master data has chosen for the preview, or others

    RMGimmickSample(const FurnitureDTO& furniture, engine::Size area, Gravity gravity,
                    Visitors visitors = Visitors::Best, GimmickCharaShaderType shader = GimmickCharaShaderType::None)
        : _furniture(furniture), _gravity(gravity), _visitors(visitors), _shader(shader) {
        setSize(area);
    }
    bool init() override;

private:
    void initPositionAndScale();  // leaves some space for the visitors
    void addVisitors();           // shows visitors who use this furniture
    void fitIntoArea();           // shrinks and moves the furniture until all of it is inside the area

    FurnitureDTO _furniture;
    Gravity _gravity;
    Visitors _visitors;
    GimmickCharaShaderType _shader;
    RMGimmick* _gimmick = nullptr;
};
