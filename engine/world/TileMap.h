#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Value.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

using Properties = Value::Map;  // all of them texts; a Value converts to a number when it is read as one

// In these structs, offsets are as in the file: in points, with y down. Positions are in points from the map's bottom
// left corner, with y up.
struct TileSet {
    std::string name, image;
    int firstGid = 1;  // a gid numbers the tiles of all sets of a map; this is that of the set's first tile
    int tileCount = 0, columns = 1;
    Size tileSize;
    Vec2 offset;
    bool contains(std::uint32_t gid) const {
        return gid >= static_cast<unsigned>(firstGid) && gid - static_cast<unsigned>(firstGid) < unsigned(tileCount);
    }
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
    int gid = 0;    // its picture, a tile; 0: none
    Vec2 position;  // of its bottom left corner; the group's offset is added already
    Size size;
    Properties properties;
};

struct ObjectGroup {
    std::string name;
    Vec2 offset;
    std::vector<MapObject> objects;  // in the file's order
    Properties properties;
};

// The data of an isometric map file; it draws nothing. A tile's x grows to the lower right and its y to the lower left.
struct TileMap {
    int width = 0, height = 0;
    Size tileSize;
    std::vector<TileSet> tileSets;
    std::vector<TileLayer> layers;
    std::vector<ObjectGroup> groups;
    Properties properties;

    const TileLayer* layer(const std::string& name) const;  // the first of that name, or null
    const ObjectGroup* group(const std::string& name) const;
    Size size() const {
        return {static_cast<float>(width) * tileSize.width, static_cast<float>(height) * tileSize.height};
    }
    Vec2 tilePosition(int x, int y) const;  // the top corner of the tile's diamond
};

// Loads an isometric TMX file with embedded tile sets. A missing, broken or oversized file is logged and gives null.
std::shared_ptr<const TileMap> loadTileMap(const std::string& file);

// Draws the tiles of one layer that come from one tile set. The node is as large as the map, and is shifted by the
// layer's and the tile set's offsets. Only visible tiles are drawn.
class TileLayerNode : public Node {
public:
    // `layer` and `tiles` must belong to `map`.
    TileLayerNode(std::shared_ptr<const TileMap> map, const TileLayer& layer, const TileSet& tiles);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    void drawTile(Canvas& canvas, int x, int y, const Transform& toWorld, Color tint);

    std::shared_ptr<const TileMap> _map;
    const TileLayer& _layer;
    const TileSet& _tiles;
    SpriteFrame _picture;
};

}  // namespace engine
