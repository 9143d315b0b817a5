#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Value.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"
#include <optional>

namespace engine {

using Properties = Value::Map;

struct TileSet {
    int firstGid = 1, tileCount = 0, columns = 1;
    std::string name, image;
    Size tileSize;
    Vec2 offset;  // as in the file: y down
    int lastGid() const { return firstGid + tileCount - 1; }
};

struct TileLayer {
    std::string name;
    int width = 0, height = 0;
    Vec2 offset;
    std::vector<std::uint32_t> gids;  // row by row from the top, without the flip bits; 0: empty
    Properties properties;
    std::uint32_t gid(int x, int y) const;  // 0 outside
};

struct MapObject {
    std::string name;
    int gid = 0;
    Vec2 position;  // y up, with the group's offset
    Size size;
    Properties properties;
};

struct ObjectGroup {
    std::string name;
    Vec2 offset;
    std::vector<MapObject> objects;  // in the file's order
    Properties properties;
};

// An isometric board as its file tells it, with nothing drawn. `y` of a tile counts down the board.
struct TileMap {
    int width = 0, height = 0;
    Size tileSize;
    std::vector<TileSet> tileSets;
    std::vector<TileLayer> layers;
    std::vector<ObjectGroup> groups;
    Properties properties;

    const TileLayer* layer(const std::string& name) const;  // the first of that name
    const ObjectGroup* group(const std::string& name) const;
    const TileSet* tileSetOf(std::uint32_t gid) const;
    Size sizeInPoints() const { return {width * tileSize.width, height * tileSize.height}; }
    Vec2 tilePosition(int x, int y) const;  // the top corner of the tile's diamond, y up
};

// Nothing when the file is missing, broken or larger than a board can be.
std::optional<TileMap> readTileMap(const std::string& file);

// One layer's tiles of one set, drawn. Only what is on the screen costs anything.
class TileLayerNode : public Node {
public:
    TileLayerNode(std::shared_ptr<const TileMap> map, int layer, int tileSet);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    std::shared_ptr<const TileMap> _map;
    int _layer, _tileSet;
    RefPtr<Texture> _texture;
};

}  // namespace engine
