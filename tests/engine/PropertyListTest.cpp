#include "engine/engine.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

std::optional<Value> parse(const std::string& content) {
    writeFile(writablePath() + "a.plist", content);
    return readPropertyList(writablePath() + "a.plist");
}

}  // namespace

TEST(PropertyListTest, ReadsEveryKindOfValue) {
    std::optional<Value> value = parse(R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist SYSTEM "plist.dtd">
<plist version="1.0"><dict>
    <!-- a comment -->
    <key>frame</key><string>{{2,2},{60,40}}</string>
    <key>text</key><string>花 &amp; 木</string>
    <key>rotated</key><true/>
    <key>trimmed</key><false/>
    <key>format</key><integer>-3</integer>
    <key>large</key><integer>90000000000</integer>
    <key>speed</key><real>1.25</real>
    <key>rows</key><array><integer>1</integer><dict/><string></string></array>
    <key>picture</key><data>H4sI</data>
</dict></plist>)");
    ASSERT_TRUE(value);
    EXPECT_EQ(*value, (Value::Map{{"frame", "{{2,2},{60,40}}"},
                                  {"text", "花 & 木"},
                                  {"rotated", true},
                                  {"trimmed", false},
                                  {"format", -3},
                                  {"large", 9e10},
                                  {"speed", 1.25},
                                  {"rows", Value::List{1, Value::Map{}, ""}},
                                  {"picture", "H4sI"}}));
}

TEST(PropertyListTest, ABrokenFileIsLoggedAndNotRead) {
    std::string deep = "<plist>";
    for (int i = 0; i < 100'000; ++i) deep += "<array>";
    for (int i = 0; i < 100'000; ++i) deep += "</array>";
    const std::string broken[] = {"",
                                  "no list",
                                  "<plist/>",
                                  "<plist><dict><key>a</key></dict></plist>",
                                  "<plist><dict><string>a</string><key>a</key></dict></plist>",
                                  "<plist><dict><key>a</key><string>b",
                                  "<plist><array><colour/></array></plist>",
                                  deep + "</plist>"};
    for (auto& content : broken) {
        expectError("a.plist is broken");
        EXPECT_FALSE(parse(content)) << content.substr(0, 50);
    }
    expectError("missing.plist is missing");
    EXPECT_FALSE(readPropertyList("missing.plist"));
}
