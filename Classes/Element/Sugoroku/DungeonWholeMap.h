#pragma once
#include "Element/Sugoroku/WholeMap.h"

// The overview map of a dungeon floor.
class DungeonWholeMap : public WholeMap {
public:
    explicit DungeonWholeMap(int eventId);
    float getScaleToFitScreen() const override;

protected:
    void addObjectToSquare(IntVec2 at, const SquareInfo& square, engine::Vec2 place, float height) override;
    void initCaravan() override;

private:
    int _eventId;
};
