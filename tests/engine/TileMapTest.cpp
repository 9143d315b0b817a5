#include "engine/engine.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Loaded {
    std::shared_ptr<const TileMap> map;
    std::vector<std::string> logLines;

    explicit Loaded(const std::string& text) {
        std::string file = writablePath() + "board.tmx";
        writeFile(file, text);
        setLogListener([this](LogLevel, const std::string& line) { logLines.push_back(line); });
        map = loadTileMap(file);
        setLogListener({});
    }
};

std::string mapOf(int size, const std::string& content) {
    std::string side = std::to_string(size);
    return "<map orientation='isometric' width='" + side + "' height='" + side +
           "' tilewidth='100' tileheight='60'>"
           "<tileset firstgid='1' name='ground' tilewidth='100' tileheight='60'><image source='../../ground.png' "
           "width='700' height='60'/></tileset>"
           "<tileset firstgid='8' name='road' tilewidth='400' tileheight='240' tilecount='17'><tileoffset x='-50' "
           "y='60'/><image source='road.png' width='6800' height='240'/></tileset>" +
           content + "</map>";
}

std::string layerOf(const std::string& data, const char* width = "3", const char* height = "2") {
    return std::string("<layer name='road' width='") + width + "' height='" + height + "'>" + data + "</layer>";
}

}  // namespace

TEST(TileMapTest, TilesAreReadAlikeFromEveryEncoding) {
    for (const char* data : {
             "<data encoding='csv'>\n1,2,2147483651,\n0,1610612738,1\n</data>",
             "<data encoding='base64'>\n  AQAAAAIAAAADAACAAAAAAAIAAGABAAAA\n</data>",
             "<data encoding='base64' compression='zlib'>eNpjZGBgYAJiZgaGBgYIO4ERSAMACPwA6g==</data>",
             "<data encoding='base64' compression='gzip'>"
             "H4sIAAAAAAAC/2NkYGBgAmJmBoYGBgg7gRFIAwA7XyMCGAAAAA==</data>",
         }) {
        Loaded loaded(mapOf(60, layerOf(data)));
        ASSERT_TRUE(loaded.map) << data;
        const TileLayer* road = loaded.map->layer("road");
        EXPECT_EQ(road->gids, (std::vector<std::uint32_t>{1, 2, 3, 0, 2, 1})) << data;
        EXPECT_EQ(road->gid(1, 1), 2u);
        EXPECT_EQ(road->gid(3, 0), 0u);
    }
}

TEST(TileMapTest, ObjectsAndTilesHaveThePositionsThatTheEditorShows) {
    Loaded loaded(mapOf(60, R"(
        <objectgroup name="square"><object gid="18" x="1230" y="1590" width="200" height="120"><properties>
            <property name="dest_id" value="1"/><property name="direction">右下</property></properties></object>
        </objectgroup>
        <objectgroup name="building" offsetx="10" offsety="-20"><object gid="30" x="5" y="100" width="9" height="50"/>
        </objectgroup>)"));
    ASSERT_TRUE(loaded.map);
    const TileMap& map = *loaded.map;
    const MapObject& square = map.group("square")->objects.at(0);
    EXPECT_EQ(square.gid, 18);
    EXPECT_EQ(square.position, (Vec2{1230, 3600 - 1590 - 120}));
    EXPECT_EQ(square.properties.at("dest_id").asInt(), 1);
    EXPECT_EQ(square.properties.at("direction").asText(), "右下");
    EXPECT_EQ(map.group("building")->objects.at(0).position, (Vec2{15, 3600 - 100 - 50 + 20}));

    EXPECT_EQ(map.tilePosition(0, 0), (Vec2{3000, 3600}));
    EXPECT_EQ(map.tilePosition(17, 25), (Vec2{2600, 2340}));
    EXPECT_EQ(map.tileSets[0].tileCount, 7);
    EXPECT_TRUE(map.tileSets[1].contains(24) && !map.tileSets[1].contains(25) && !map.tileSets[1].contains(7));
    EXPECT_EQ(map.tileSets[0].image, "ground.png");  // without the folder that the map names
}

TEST(TileMapTest, ADownloadedMapHasThePicturesOfItsFolderInTheApp) {
    const std::string pack = writablePath() + "pack/", app = writablePath() + "app/";
    for (const std::string& root : {pack, app}) makeFolder(root + "event");
    writeFile(pack + "event/board.tmx", mapOf(60, ""));
    for (const char* picture : {"ground.png", "event/ground.png"}) writeFile(app + picture, std::string());
    setSearchPaths({pack, app});
    EXPECT_EQ(loadTileMap("event/board.tmx")->tileSets[0].image, "event/ground.png");
}

TEST(TileMapTest, AnInvalidMapIsNotLoadedAndLoggedOnce) {
    std::string validLayer = layerOf("<data encoding='csv'>1,1,1,1,1,1</data>");
    for (const std::string& text : {
             std::string("no map"),
             mapOf(60, validLayer).substr(0, 300),
             std::string("<map orientation='orthogonal' width='9' height='9' tilewidth='100' tileheight='60'/>"),
             mapOf(1'000'000, validLayer),
             mapOf(60, layerOf("<data encoding='csv'>1,1,1,1,1,1</data>", "99999", "99999")),
             mapOf(60, layerOf("<data encoding='csv'>1,1,1,1,1</data>")),
             mapOf(60, layerOf("<data encoding='csv'>1,1,1,1,1,1,1</data>")),
             mapOf(60, layerOf("<data encoding='csv'>1,1,x,1,1,1</data>")),
             mapOf(60, layerOf("<data encoding='base64'>AQAAAA==</data>")),
             mapOf(60, layerOf("<data encoding='base64' compression='zlib'>eNpjYIAAAAAIAAE=</data>")),
             // Unpacked, this is a thousand times as large as the layer.
             mapOf(60, layerOf("<data encoding='base64' compression='zlib'>eNrtwTEBAAAAwqD1T20ND6AAAAAAAAAAAAAAAAAAAAAA"
                               "AAAAeDBOIAAB</data>")),
             mapOf(60, "<objectgroup><object x='nan' y='0'/></objectgroup>"),
             mapOf(60, "<objectgroup><object x='1e300' y='0'/></objectgroup>"),
             mapOf(60, "<tileset firstgid='25' source='elsewhere.tsx'/>"),
             mapOf(60, "<tileset firstgid='25' tilewidth='1' tileheight='1'><image source='ground.png' width='1048576' "
                       "height='1048576'/></tileset>"),
         }) {
        Loaded loaded(text);
        EXPECT_FALSE(loaded.map) << text;
        EXPECT_EQ(loaded.logLines.size(), 1u) << text;
    }
    Loaded entity("<!DOCTYPE map [<!ENTITY secret SYSTEM 'file:///etc/passwd'>]>" +
                  mapOf(60, "<objectgroup name='&secret;'/>"));
    ASSERT_TRUE(entity.map);
    EXPECT_EQ(entity.map->groups[0].name, "&secret;");
}

// Tiles off the screen are not drawn, to save time. Without those that are partly on it, the board would have holes at
// the edge.
TEST(TileMapTest, AllTilesOnTheScreenAreDrawn) {
    constexpr int side = 80;
    std::string tiles;
    for (int i = 0; i < side * side; ++i) tiles += "1,";
    std::string length = std::to_string(side);
    Loaded loaded(mapOf(side, layerOf("<data encoding='csv'>" + tiles + "</data>", length.c_str(), length.c_str())));
    ASSERT_TRUE(loaded.map);

    std::vector<std::uint8_t> diamond(std::size_t{4} * 100 * 60);
    for (int y = 0; y < 60; ++y)
        for (int x = 0; x < 100; ++x)
            if (std::abs(x + 0.5f - 50) * 60 + std::abs(y + 0.5f - 30) * 100 <= 3100)
                for (int part : {1, 3}) diamond[static_cast<std::size_t>(4 * (y * 100 + x) + part)] = 255;
    RefPtr<Texture> texture = Texture::fromPixels(100, 60, diamond);
    addPicture("ground.png", texture);

    auto* ground = make<TileLayerNode>(loaded.map, loaded.map->layers[0], loaded.map->tileSets[0]);
    for (float scale : {0.5f, 1.f, 2.f})
        for (Vec2 shift : {Vec2{0, 0}, Vec2{333, 77}, Vec2{-411, -209}})
            for (float rotation : {0.f, 30.f}) {
                ground->setAnchor({0.5f, 0.5f});
                ground->setScale(scale);
                ground->setRotation(rotation);
                ground->setPosition(Vec2{160, 284} + shift);
                auto* target = make<RenderTarget>(Size{320, 568});
                target->draw(ground, ground->toParent());
                std::size_t holes = 0;
                std::vector<std::uint8_t> pixels = target->pixels();
                for (std::size_t i = 3; i < pixels.size(); i += 4) holes += pixels[i] < 128;
                EXPECT_EQ(holes, 0u) << "scale " << scale << " shift " << shift.x << " rotation " << rotation;
            }
}
