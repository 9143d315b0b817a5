#include "engine/engine.h"
#include "tests/engine/Bytes.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(ZipTest, FilesAreReadInTheirOrderAndFoldersSkipped) {
    auto entries = readZip(writeZip({{"z.json", bytes(std::string(100'000, 'z'))}, {"ui/", {}}, {"ui/花.png", {}}}));
    ASSERT_TRUE(entries);
    ASSERT_EQ(entries->size(), 2);
    EXPECT_EQ((*entries)[0].name, "z.json");
    EXPECT_EQ((*entries)[0].bytes, bytes(std::string(100'000, 'z')));
    EXPECT_EQ((*entries)[1].name, "ui/花.png");
    EXPECT_TRUE((*entries)[1].bytes.empty());
}

TEST(ZipTest, ADamagedArchiveIsRefused) {
    Bytes whole = writeZip({{"a.json", bytes("some text that is stored")}, {"b.json", bytes("more")}});
    for (std::size_t size = 0; size < whole.size(); ++size) EXPECT_FALSE(readZip(std::span(whole).first(size))) << size;
    Bytes changed = whole;
    *std::search(changed.begin(), changed.end(), "that", "that" + 4) ^= 1;
    EXPECT_FALSE(readZip(changed));
    for (std::size_t i = 0; i < whole.size(); ++i) {  // no damaged file may crash readZip()
        changed = whole;
        changed[i] ^= 0xFF;
        readZip(changed);
    }
}

TEST(ZipTest, APathOutsideTheFolderAndTooMuchContentAreRefused) {
    for (const char* name : {"../a", "/a", "ui/../../a"}) EXPECT_FALSE(readZip(writeZip({{name, bytes("a")}}))) << name;
    Bytes bomb = writeZip({{"a", Bytes(600'000)}, {"b", Bytes(600'000)}});
    EXPECT_LT(bomb.size(), 10'000);
    EXPECT_TRUE(readZip(bomb, 1'200'000));
    EXPECT_FALSE(readZip(bomb, 1'199'999));
}

TEST(ZipTest, TheFirstFileIsReadWhateverItsName) {
    EXPECT_EQ(readFirstFile(writeZip({{"/abs/a.json", bytes("a")}, {"../b", bytes("b")}})), bytes("a"));
    EXPECT_FALSE(readFirstFile(writeZip({})));
    EXPECT_FALSE(readFirstFile(bytes("no archive")));
}
