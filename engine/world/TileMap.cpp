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

// Sanity limits. A real board has about a hundred tiles a side and a few layers.
constexpr int largestSide = 512, largestLayerCount = 32, largestTile = 4096;
constexpr double farthest = 1e6;
constexpr std::uint32_t flipBits = 0xf0000000;

struct Broken : std::runtime_error {
    using std::runtime_error::runtime_error;
};

double readNumber(pugi::xml_node node, const char* name, double least = -farthest, double most = farthest) {
    double number = node.attribute(name).as_double();
    if (number >= least && number <= most) return number;
    throw Broken(std::string("the ") + name + " of <" + node.name() + "> makes no sense");
}

float readFloat(pugi::xml_node node, const char* name) { return static_cast<float>(readNumber(node, name)); }
int readCount(pugi::xml_node node, const char* name, int least, int most) {
    return static_cast<int>(readNumber(node, name, least, most));
}
Vec2 readOffset(pugi::xml_node node) { return {readFloat(node, "offsetx"), readFloat(node, "offsety")}; }

Properties readProperties(pugi::xml_node owner) {
    Properties properties;
    for (pugi::xml_node property : owner.child("properties").children("property")) {
        pugi::xml_attribute value = property.attribute("value");
        properties[property.attribute("name").value()] = value ? value.value() : property.text().get();
    }
    return properties;
}

// Reads the tiles of a layer that has `count` of them: numbers with commas and line breaks in between.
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
        const bool isTooLong = gids.size() == count;
        if (!isNumber || isTooLong) throw Broken("a layer's tiles are no list of its size");
        gids.push_back(gid);
        number = std::find_if_not(afterNumber, end, isSeparator);
    }
    return gids;
}

// Inflates zlib or gzip data, detected from its header, to at most `size` bytes.
Bytes inflate(const Bytes& packed, std::size_t size) {
    Bytes bytes(size);
    z_stream stream{};
    constexpr int anyHeader = 32 + MAX_WBITS;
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

std::vector<std::uint32_t> readBase64(std::string text, std::string_view compression, std::size_t count) {
    std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
    std::optional<Bytes> bytes = fromBase64(text);
    if (!bytes) throw Broken("a layer's tiles are no base64");
    if (compression == "zlib" || compression == "gzip")
        bytes = inflate(*bytes, count * 4);
    else if (!compression.empty())
        throw Broken("a layer's tiles are packed in an unknown way");

    std::vector<std::uint32_t> gids;
    for (std::size_t i = 0; i + 4 <= bytes->size() && gids.size() <= count; i += 4) {
        const std::uint8_t* b = bytes->data() + i;
        gids.push_back(b[0] | b[1] << 8 | b[2] << 16 | static_cast<std::uint32_t>(b[3]) << 24);
    }
    return gids;
}

TileLayer readLayer(pugi::xml_node node) {
    TileLayer layer;
    layer.name = node.attribute("name").value();
    layer.width = readCount(node, "width", 1, largestSide);
    layer.height = readCount(node, "height", 1, largestSide);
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
    for (std::uint32_t& gid : layer.gids) gid &= ~flipBits;
    return layer;
}

TileSet readTileSet(pugi::xml_node node, const std::string& mapFile) {
    pugi::xml_node image = node.child("image");
    if (!image) throw Broken("a tile set has no picture of its own");
    constexpr int most = 1 << 20;
    TileSet tiles;
    tiles.name = node.attribute("name").value();
    const std::string source = image.attribute("source").value();
    tiles.image = pictureBeside(mapFile, source.substr(source.rfind('/') + 1));  // the editor's folder is not ours
    tiles.firstGid = readCount(node, "firstgid", 1, most);
    int width = readCount(node, "tilewidth", 1, largestTile), height = readCount(node, "tileheight", 1, largestTile);
    tiles.tileSize = {static_cast<float>(width), static_cast<float>(height)};
    int wide = readCount(image, "width", 0, most), high = readCount(image, "height", 0, most);
    if (std::int64_t{wide} * high > mostPixels) throw Broken("the picture of a tile set is too large");
    tiles.columns = std::max(1, wide / width);
    tiles.tileCount = tiles.columns * std::max(1, high / height);
    if (node.attribute("tilecount")) tiles.tileCount = readCount(node, "tilecount", 0, most);
    tiles.offset = {readFloat(node.child("tileoffset"), "x"), readFloat(node.child("tileoffset"), "y")};
    return tiles;
}

ObjectGroup readGroup(pugi::xml_node node, float mapHeight) {
    ObjectGroup group;
    group.name = node.attribute("name").value();
    group.offset = readOffset(node);
    group.properties = readProperties(node);
    for (pugi::xml_node child : node.children("object")) {
        MapObject object;
        object.name = child.attribute("name").value();
        object.gid = static_cast<int>(child.attribute("gid").as_uint() & ~flipBits);
        object.size = {readFloat(child, "width"), readFloat(child, "height")};
        object.position = {readFloat(child, "x") + group.offset.x,
                           mapHeight - readFloat(child, "y") - object.size.height - group.offset.y};
        object.properties = readProperties(child);
        group.objects.push_back(std::move(object));
    }
    return group;
}

TileMap readMap(pugi::xml_node node, const std::string& file) {
    if (std::string_view(node.attribute("orientation").value()) != "isometric") throw Broken("it is no isometric map");
    TileMap map;
    map.width = readCount(node, "width", 1, largestSide);
    map.height = readCount(node, "height", 1, largestSide);
    map.tileSize = {static_cast<float>(readCount(node, "tilewidth", 1, largestTile)),
                    static_cast<float>(readCount(node, "tileheight", 1, largestTile))};
    map.properties = readProperties(node);
    for (pugi::xml_node child : node.children("tileset")) map.tileSets.push_back(readTileSet(child, file));
    for (pugi::xml_node child : node.children("layer")) {
        if (map.layers.size() == largestLayerCount) throw Broken("it has too many layers");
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

int whole(float number) { return static_cast<int>(std::floor(std::clamp(number, -1e6f, 1e6f))); }

}  // namespace

TileLayerNode::TileLayerNode(std::shared_ptr<const TileMap> map, const TileLayer& layer, const TileSet& tiles)
    : _map(std::move(map)), _layer(layer), _tiles(tiles), _picture(loadPicture(tiles.image)) {
    setName(layer.name);
    setSize(_map->size());
    setPosition({layer.offset.x + tiles.offset.x, -layer.offset.y - tiles.offset.y});
}

void TileLayerNode::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    Size half = _map->tileSize * 0.5f, picture = _tiles.tileSize;
    Rect reach{-picture.width, -picture.height, size().width + picture.width * 2, size().height + picture.height * 2};
    if (!_picture || !canvas.sees(toWorld.apply(reach))) return;

    // A tile's corner lies x - y half tiles to the right and x + y half tiles down. Its picture is seen while both stay
    // within these limits.
    Rect seen = toWorld.inverse().apply(canvas.seenArea());
    float width = static_cast<float>(_map->width), height = static_cast<float>(_map->height) * 2;
    int leftmost = whole((seen.x - picture.width) / half.width + 1 - width);
    int rightmost = whole(seen.right() / half.width + 1 - width);
    int highest = whole(height - seen.top() / half.height - 2);
    int lowest = whole(height - (seen.y - picture.height) / half.height - 2);

    SpriteFrame tile = _picture;
    tile.size = picture;
    tile.area.width = picture.width;
    tile.area.height = picture.height;
    int lastRow = std::min(_layer.height - 1, (lowest - leftmost) / 2);
    for (int y = std::max(0, (highest - rightmost) / 2); y <= lastRow; ++y) {
        int last = std::min({_layer.width - 1, rightmost + y, lowest - y});
        for (int x = std::max({0, leftmost + y, highest - y}); x <= last; ++x) {
            std::uint32_t gid = _layer.gid(x, y);
            if (!_tiles.contains(gid)) continue;
            int index = static_cast<int>(gid) - _tiles.firstGid;
            tile.area.x = _picture.area.x + picture.width * static_cast<float>(index % _tiles.columns);
            tile.area.y = _picture.area.y + picture.height * static_cast<float>(index / _tiles.columns);
            Vec2 corner = _map->tilePosition(x, y) - Vec2{half.width, half.height * 2};
            canvas.picture(tile, {corner.x, corner.y, picture.width, picture.height}, toWorld, tint);
        }
    }
}

}  // namespace engine
