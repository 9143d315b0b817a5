#include "engine/world/TileMap.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/PictureBeside.h"
#include "engine/io/Files.h"
#include <algorithm>
#include <charconv>
#include <pugixml.hpp>
#include <stdexcept>
#include <zlib.h>

namespace engine {

// ---- Reading ----

namespace {

// A damaged file must not use up the memory. A real board has about a hundred tiles a side, and a few layers.
constexpr int maxSide = 512, maxLayers = 32, maxTileSize = 4096;
constexpr double maxCoordinate = 1e6;
constexpr int maxNumber = 1 << 20;  // for a tile's number, and a picture's width and height
// The upper bits of a gid say how the tile is mirrored, which the game does not need.
constexpr std::uint32_t flipBits = 0xf0000000;

// Thrown if a map cannot be used. loadTileMap() logs the reason.
struct Broken : std::runtime_error {
    using std::runtime_error::runtime_error;
};

double readNumber(pugi::xml_node node, const char* name, double min, double max) {
    const double number = node.attribute(name).as_double();
    if (number >= min && number <= max) return number;
    throw Broken(std::string("the ") + name + " of <" + node.name() + "> makes no sense");
}

float readFloat(pugi::xml_node node, const char* name) {
    return static_cast<float>(readNumber(node, name, -maxCoordinate, maxCoordinate));
}
int readCount(pugi::xml_node node, const char* name, int min, int max) {
    return static_cast<int>(readNumber(node, name, min, max));
}
Vec2 readOffset(pugi::xml_node node) { return {readFloat(node, "offsetx"), readFloat(node, "offsety")}; }

// Reads what the map's author has noted for a map, a layer or an object.
Properties readProperties(pugi::xml_node owner) {
    Properties properties;
    for (pugi::xml_node property : owner.child("properties").children("property")) {
        pugi::xml_attribute value = property.attribute("value");
        properties[property.attribute("name").value()] = value ? value.value() : property.text().get();
    }
    return properties;
}

// Reads which tile lies in each field of a layer.
std::vector<std::uint32_t> readCsv(std::string_view text, std::size_t count) {
    auto isSeparator = [](unsigned char letter) { return letter == ',' || std::isspace(letter); };
    std::vector<std::uint32_t> gids;
    gids.reserve(count);
    const char* end = text.data() + text.size();
    const char* number = std::find_if_not(text.data(), end, isSeparator);
    while (number != end) {
        std::uint32_t gid = 0;
        auto [afterNumber, error] = std::from_chars(number, end, gid);
        const bool isNumber = error == std::errc();
        const bool isTooLong = gids.size() == count;  // readLayer() finds out whether the list is too short
        if (!isNumber || isTooLong) throw Broken("a layer's tiles are no list of its size");
        gids.push_back(gid);
        number = std::find_if_not(afterNumber, end, isSeparator);
    }
    return gids;
}

// The content must have exactly `size` bytes.
Bytes inflate(const Bytes& packed, std::size_t size) {
    Bytes bytes(size);
    z_stream stream{};
    constexpr int anyHeader = 32 + MAX_WBITS;  // makes zlib accept a zlib header or a gzip header
    if (inflateInit2(&stream, anyHeader) != Z_OK) throw Broken("there is no memory for it");
    stream.next_in = const_cast<Bytef*>(packed.data());
    stream.avail_in = static_cast<uInt>(packed.size());
    stream.next_out = bytes.data();
    stream.avail_out = static_cast<uInt>(bytes.size());
    int result = ::inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    if (result != Z_STREAM_END || stream.avail_out > 0) throw Broken("a layer's packed tiles do not fit it");
    return bytes;
}

// Each number stands for a tile's picture. They come row by row.
std::vector<std::uint32_t> readNumbers(const Bytes& bytes) {
    constexpr std::size_t bytesPerNumber = 4;
    std::vector<std::uint32_t> numbers;
    for (std::size_t start = 0; start + bytesPerNumber <= bytes.size(); start += bytesPerNumber) {
        const std::uint8_t* b = bytes.data() + start;
        numbers.push_back(b[0] | b[1] << 8 | b[2] << 16 | static_cast<std::uint32_t>(b[3]) << 24);
    }
    return numbers;
}

// Reads which tile lies in each field of a layer. The text is the Base64 code of 32-bit numbers, which may be packed.
std::vector<std::uint32_t> readBase64(std::string text, std::string_view compression, std::size_t count) {
    std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
    std::optional<Bytes> bytes = fromBase64(text);
    if (!bytes) throw Broken("a layer's tiles are no base64");
    if (compression == "zlib" || compression == "gzip")
        bytes = inflate(*bytes, count * sizeof(std::uint32_t));
    else if (!compression.empty())
        throw Broken("a layer's tiles are packed in an unknown way");
    return readNumbers(*bytes);  // readLayer() checks the number of tiles
}

// The map of a board consists of layers, such as its ground and its roads. In a layer, each field has a tile, or none.
// The file is written by the map editor Tiled.
TileLayer readLayer(pugi::xml_node node) {
    TileLayer layer;
    layer.name = node.attribute("name").value();
    layer.width = readCount(node, "width", 1, maxSide);
    layer.height = readCount(node, "height", 1, maxSide);
    layer.offset = readOffset(node);
    layer.properties = readProperties(node);

    pugi::xml_node data = node.child("data");
    std::string_view encoding = data.attribute("encoding").value();
    std::size_t count = static_cast<std::size_t>(layer.width * layer.height);
    if (encoding == "csv")
        layer.gids = readCsv(data.text().get(), count);
    else if (encoding == "base64")
        layer.gids = readBase64(data.text().get(), data.attribute("compression").value(), count);
    if (layer.gids.size() != count) throw Broken("layer " + layer.name + " lacks tiles");
    // A gid is the number of a tile. Its upper bits tell whether the tile is mirrored, which the game does not need.
    for (std::uint32_t& gid : layer.gids) gid &= ~flipBits;
    return layer;
}

void countTiles(TileSet& tiles, pugi::xml_node node, int tileWidth, int tileHeight) {
    const pugi::xml_node image = node.child("image");
    const int imageWidth = readCount(image, "width", 0, maxNumber);
    const int imageHeight = readCount(image, "height", 0, maxNumber);
    if (std::int64_t{imageWidth} * imageHeight > maxImagePixels) throw Broken("the picture of a tile set is too large");
    tiles.columns = std::max(1, imageWidth / tileWidth);
    const int rows = std::max(1, imageHeight / tileHeight);
    const bool isCountGiven = !node.attribute("tilecount").empty();  // else assumes that the last row is full
    tiles.tileCount = isCountGiven ? readCount(node, "tilecount", 0, maxNumber) : tiles.columns * rows;
}

// A tile set is one picture with many tiles, such as all kinds of ground.
TileSet readTileSet(pugi::xml_node node, const std::string& mapFile) {
    pugi::xml_node image = node.child("image");
    if (!image) throw Broken("a tile set has no picture of its own");
    TileSet tiles;
    tiles.name = node.attribute("name").value();
    const std::string source = image.attribute("source").value();
    const std::string fileName = source.substr(source.rfind('/') + 1);  // `source` is a path on the editor's computer
    tiles.image = pictureBeside(mapFile, fileName);
    tiles.firstGid = readCount(node, "firstgid", 1, maxNumber);
    const int tileWidth = readCount(node, "tilewidth", 1, maxTileSize);
    const int tileHeight = readCount(node, "tileheight", 1, maxTileSize);
    tiles.tileSize = {static_cast<float>(tileWidth), static_cast<float>(tileHeight)};
    countTiles(tiles, node, tileWidth, tileHeight);
    tiles.offset = {readFloat(node.child("tileoffset"), "x"), readFloat(node.child("tileoffset"), "y")};
    return tiles;
}

// Reads a group of objects, which the map's author has placed on the tiles. In the file, y counts from the top; in an
// ObjectGroup, the y of an object counts from the bottom.
ObjectGroup readGroup(pugi::xml_node node, float mapHeight) {
    ObjectGroup group;
    group.name = node.attribute("name").value();
    group.offset = readOffset(node);
    group.properties = readProperties(node);
    for (pugi::xml_node child : node.children("object")) {
        MapObject object;
        object.name = child.attribute("name").value();
        // The number of the tile that is the object's picture. Whether it is mirrored does not matter to the game.
        object.gid = static_cast<int>(child.attribute("gid").as_uint() & ~flipBits);
        object.size = {readFloat(child, "width"), readFloat(child, "height")};
        object.position = {readFloat(child, "x") + group.offset.x,
                           mapHeight - readFloat(child, "y") - object.size.height - group.offset.y};
        object.properties = readProperties(child);
        group.objects.push_back(std::move(object));
    }
    return group;
}

// `file` is the map's path: the pictures of its tiles are in the same folder.
TileMap readMap(pugi::xml_node node, const std::string& file) {
    if (std::string_view(node.attribute("orientation").value()) != "isometric") throw Broken("it is no isometric map");
    TileMap map;
    map.width = readCount(node, "width", 1, maxSide);
    map.height = readCount(node, "height", 1, maxSide);
    map.tileSize = {static_cast<float>(readCount(node, "tilewidth", 1, maxTileSize)),
                    static_cast<float>(readCount(node, "tileheight", 1, maxTileSize))};
    map.properties = readProperties(node);
    for (pugi::xml_node child : node.children("tileset")) map.tileSets.push_back(readTileSet(child, file));
    for (pugi::xml_node child : node.children("layer")) {
        if (map.layers.size() == maxLayers) throw Broken("it has too many layers");
        map.layers.push_back(readLayer(child));
    }
    for (pugi::xml_node child : node.children("objectgroup")) map.groups.push_back(readGroup(child, map.size().height));
    return map;
}

template <class Entry> const Entry* findNamed(const std::vector<Entry>& entries, const std::string& name) {
    for (const Entry& entry : entries)
        if (entry.name == name) return &entry;
    return nullptr;
}

}  // namespace

std::shared_ptr<const TileMap> loadTileMap(const std::string& file) {
    std::optional<Bytes> bytes = readFile(file);
    if (!bytes) {
        logError("The map %s is missing", file.c_str());
        return nullptr;
    }
    try {
        pugi::xml_document document;
        pugi::xml_parse_result parsed = document.load_buffer_inplace(bytes->data(), bytes->size());
        if (!parsed) throw Broken(parsed.description());
        return std::make_shared<const TileMap>(readMap(document.child("map"), file));
    } catch (const Broken& why) {
        logError("The map %s is broken: %s", file.c_str(), why.what());
        return nullptr;
    }
}

std::uint32_t TileLayer::gid(int x, int y) const {
    bool isInside = x >= 0 && y >= 0 && x < width && y < height;
    return isInside ? gids[static_cast<std::size_t>(y * width + x)] : 0;
}

const TileLayer* TileMap::layer(const std::string& name) const { return findNamed(layers, name); }
const ObjectGroup* TileMap::group(const std::string& name) const { return findNamed(groups, name); }

Vec2 TileMap::tilePosition(int x, int y) const {
    return {tileSize.width / 2 * static_cast<float>(width + x - y),
            tileSize.height * (static_cast<float>(height) - static_cast<float>(x + y) / 2)};
}

// ---- Drawing ----

namespace {

int roundDown(float number) { return static_cast<int>(std::floor(std::clamp(number, -1e6f, 1e6f))); }

// Which tiles are on the screen. The map is a diamond, whose tiles (x, y) lie like this:
//
//             (0, 0)
//         (0, 1)  (1, 0)
//     (0, 2)  (1, 1)  (2, 0)
//
// So a tile is x - y steps to the right of the map's top corner, and x + y steps below it. A step is half a tile.
struct VisibleTiles {
    int minStepsRight, maxStepsRight;  // the limits of x - y
    int minStepsDown, maxStepsDown;    // the limits of x + y

    // The limits of y, which is half the difference between x + y and x - y.
    int firstY() const { return (minStepsDown - maxStepsRight) / 2; }
    int lastY() const { return (maxStepsDown - minStepsRight) / 2; }
    int firstX(int y) const { return std::max(minStepsRight + y, minStepsDown - y); }
    int lastX(int y) const { return std::min(maxStepsRight + y, maxStepsDown - y); }
};

// A map has thousands of tiles, so only those on the screen are drawn. This finds them. It counts in steps of half a
// tile, to the right of the map's top corner and below it.
VisibleTiles findVisibleTiles(const TileMap& map, Size pictureSize, const Rect& visible) {
    const Size step = map.tileSize * 0.5f;
    // A tile is a diamond in the lower part of its picture. On the map, it has the place of its top corner (A). The
    // picture begins one step to the left of that, and two steps below it (B):
    //
    //     |     |
    //     |  A  |
    //     | / \ |
    //     |/   \|
    //     |\   /|
    //     | \ / |
    //     B-----+
    //
    // If A is beyond one of these limits, the whole picture is off the screen.
    const float left = visible.x - pictureSize.width + step.width, right = visible.right() + step.width;
    const float bottom = visible.y - pictureSize.height + 2 * step.height, top = visible.top() + 2 * step.height;
    // Points count from the bottom left of the rectangle around the map, but steps from the middle of its upper side. A
    // step is half a tile, and the rectangle is `map.width` tiles wide and `map.height` tiles high. So the middle is
    // `map.width` steps to the right, and the upper side twice `map.height` steps up.
    auto stepsToRight = [&](float x) { return roundDown(x / step.width - static_cast<float>(map.width)); };
    auto stepsDown = [&](float y) { return roundDown(static_cast<float>(map.height) * 2 - y / step.height); };
    return {.minStepsRight = stepsToRight(left),
            .maxStepsRight = stepsToRight(right),
            .minStepsDown = stepsDown(top),
            .maxStepsDown = stepsDown(bottom)};
}

Rect areaOfTile(const TileSet& tiles, const SpriteFrame& allTiles, std::uint32_t gid) {
    const int index = static_cast<int>(gid) - tiles.firstGid;
    const int column = index % tiles.columns, row = index / tiles.columns;
    const auto [width, height] = tiles.tileSize;
    return {allTiles.area.x + width * static_cast<float>(column), allTiles.area.y + height * static_cast<float>(row),
            width, height};
}

}  // namespace

TileLayerNode::TileLayerNode(std::shared_ptr<const TileMap> map, const TileLayer& layer, const TileSet& tiles)
    : _map(std::move(map)), _layer(layer), _tiles(tiles), _allTiles(loadPicture(tiles.image)) {
    setName(layer.name);
    setSize(_map->size());
    setPosition({layer.offset.x + tiles.offset.x, -layer.offset.y - tiles.offset.y});
}

// The picture of a tile, such as a tree, may reach beyond the map.
Rect TileLayerNode::drawnArea() const {
    const Size margin = _tiles.tileSize;
    return {-margin.width, -margin.height, size().width + margin.width * 2, size().height + margin.height * 2};
}

// Draws the tiles of a layer, such as the ground of a board, as far as they are on the screen. `_tiles` describes a
// tile set, and `_allTiles` is the picture with all of its tiles.
void TileLayerNode::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    if (!_allTiles || !canvas.isVisible(toWorld.apply(drawnArea()))) return;
    const Rect visibleArea = toWorld.inverse().apply(canvas.visibleArea());
    const VisibleTiles visible = findVisibleTiles(*_map, _tiles.tileSize, visibleArea);
    const int firstY = std::max(0, visible.firstY()), lastY = std::min(_layer.height - 1, visible.lastY());
    // One copy for all tiles: copying the frame for each of them would take a fifth of the drawing time.
    SpriteFrame tile = _allTiles;
    tile.size = _tiles.tileSize;
    for (int y = firstY; y <= lastY; ++y) {
        // The map stands on a corner, so its rows run across the screen at an angle. Each has other tiles in view.
        const int firstX = std::max(0, visible.firstX(y)), lastX = std::min(_layer.width - 1, visible.lastX(y));
        for (int x = firstX; x <= lastX; ++x) {
            const std::uint32_t gid = _layer.gid(x, y);      // the tile's number among those of all tile sets
            if (!_tiles.contains(gid)) continue;             // there is no tile, or another TileLayerNode draws it
            tile.area = areaOfTile(_tiles, _allTiles, gid);  // the part of `_allTiles` that shows it
            canvas.drawPicture(tile, placeOfTile(x, y), toWorld, tint);
        }
    }
}

// A tile's picture begins at the bottom left corner of the rectangle around its diamond. A high picture, such as a
// tree, reaches up beyond it.
Rect TileLayerNode::placeOfTile(int x, int y) const {
    const Vec2 corner = _map->tilePosition(x, y) - Vec2{_map->tileSize.width / 2, _map->tileSize.height};
    return {corner.x, corner.y, _tiles.tileSize.width, _tiles.tileSize.height};
}

}  // namespace engine
