#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Value.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

using Properties = Value::Map;  // all values are texts, but can be read as numbers

// A tile set has one image with all its tiles. The tiles of all sets of a map are numbered: such a number is called a
// gid; 0 means no tile.
//
// In these structs, offsets are in points with y down, as in the file. Positions are in points from the map's bottom
// left corner, with y up.
struct TileSet {
    std::string name, image;
    int firstGid = 1;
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
    std::vector<std::uint32_t> gids;  // row by row from the top
    Properties properties;
    std::uint32_t gid(int x, int y) const;  // 0 outside of the layer
};

struct MapObject {
    std::string name;
    int gid = 0;    // the tile that is the object's picture; 0: none
    Vec2 position;  // its bottom left corner on the map; includes the group's offset
    Size size;
    Properties properties;
};

struct ObjectGroup {
    std::string name;
    Vec2 offset;
    std::vector<MapObject> objects;  // in the file's order
    Properties properties;
};

// The data of an isometric map file. A tile's x grows to the lower right, and its y to the lower left.
struct TileMap {
    int width = 0, height = 0;
    Size tileSize;
    std::vector<TileSet> tileSets;
    std::vector<TileLayer> layers;
    std::vector<ObjectGroup> groups;
    Properties properties;

    const TileLayer* layer(const std::string& name) const;    // null if it is missing
    const ObjectGroup* group(const std::string& name) const;  // null if it is missing
    Size size() const {
        return {static_cast<float>(width) * tileSize.width, static_cast<float>(height) * tileSize.height};
    }
    Vec2 tilePosition(int x, int y) const;  // the top corner of the tile's diamond
};

// Reads an isometric TMX file that contains its tile sets. Null, with an error, if it is missing, broken or too large.
std::shared_ptr<const TileMap> loadTileMap(const std::string& file);

// Draws the tiles of a layer that belong to one tile set. As large as the map, but moved by the offsets of the layer
// and of the tile set.
class TileLayerNode : public Node {
public:
    // `layer` and `tiles` must belong to `map`.
    TileLayerNode(std::shared_ptr<const TileMap> map, const TileLayer& layer, const TileSet& tiles);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    Rect drawnArea() const;
    Rect placeOfTile(int x, int y) const;

    std::shared_ptr<const TileMap> _map;
    const TileLayer& _layer;
    const TileSet& _tiles;
    SpriteFrame _allTiles;
};

}  // namespace engine
