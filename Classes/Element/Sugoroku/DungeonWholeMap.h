#pragma once
#include "Element/Sugoroku/WholeMap.h"

// A dungeon's floor on one screen, with its bosses and the party's leader.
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
