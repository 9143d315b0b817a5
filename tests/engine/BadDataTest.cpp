#include "engine/draw/Image.h"
#include "engine/io/Json.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(BadData, JsonThatIsInvalidOrTooDeepReadsAsNull) {
    std::string deepObjects;
    for (int depth = 0; depth < 100'000; ++depth) deepObjects += R"({"":)";
    const std::string deepLists(100'000, '[');
    for (const std::string& text : {std::string(R"({"a":1e999})"), std::string(R"({"a":)"), deepLists, deepObjects})
        EXPECT_TRUE(parseJson(text).is<picojson::null>()) << text.substr(0, 20);
    EXPECT_EQ(parseJson(R"({"a":1e3})").get("a").get<double>(), 1000);
    std::string list = "[{}";
    for (int length = 0; length < 200; ++length) list += R"(,{"a":[{}]})";
    EXPECT_EQ(parseJson(list + "]").get<picojson::array>().size(), 201u) << "a long list is not a deep one";
}

TEST(BadData, APictureThatIsCutAnywhereIsRefused) {
    auto file = encodePng({4, 4}, Pixels(4 * 4 * 4, 200));
    EXPECT_TRUE(decodeImage(file));
    for (std::size_t length = 0; length < file.size(); ++length)
        EXPECT_FALSE(decodeImage(std::span(file).first(length))) << length;
}
