#include "engine/engine.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string inTemp(const std::string& path) { return writablePath() + path; }

void put(const std::string& path, const std::string& text) {
    makeFolder(std::filesystem::path(inTemp(path)).parent_path());
    ASSERT_TRUE(writeFile(inTemp(path), text));
}

}  // namespace

TEST(FilesTest, FirstSearchPathWins) {
    put("assets/a.txt", "shipped");
    put("assets/csb/b.txt", "shipped b");
    put("packs/a.txt", "pack");
    setAssetPath(inTemp("assets"));
    setSearchPaths({""});
    EXPECT_EQ(readText("a.txt"), "shipped");

    setSearchPaths({inTemp("missing"), inTemp("packs"), "", "csb/", "also/missing/"});
    EXPECT_EQ(readText("a.txt"), "pack");
    EXPECT_EQ(readText("b.txt"), "shipped b");
    EXPECT_EQ(readText("csb/b.txt"), "shipped b");
    EXPECT_EQ(fullPath("csb"), "");
    EXPECT_EQ(readText("c.txt"), std::nullopt);
    EXPECT_EQ(readText(""), std::nullopt);

    setSearchPaths({""});
    EXPECT_EQ(readText("a.txt"), "shipped");
    EXPECT_FALSE(fileExists("b.txt"));
}

TEST(FilesTest, AFileIsFoundAnewAfterOthersWereWrittenOrRemoved) {
    put("assets/a.txt", "shipped");
    setAssetPath(inTemp("assets"));
    setSearchPaths({inTemp("packs/ui"), ""});
    EXPECT_EQ(readText("a.txt"), "shipped");
    put("packs/ui/a.txt", "pack");
    EXPECT_EQ(readText("a.txt"), "pack");
    EXPECT_TRUE(removeFolder(inTemp("packs")));
    EXPECT_EQ(readText("a.txt"), "shipped");

    setSearchPaths({""});
    put("packs/ui/a.txt", "newer pack");
    setSearchPaths({inTemp("packs/ui"), ""});
    EXPECT_EQ(readText("a.txt"), "newer pack");
}

TEST(FilesTest, ReadingUnscramblesAFile) {
    setScrambleKey(0x5A);
    put("a.txt", std::string{'o' ^ 0x5A, 'k' ^ 0x5A});
    EXPECT_EQ(readText(inTemp("a.txt")), "ok");
    EXPECT_EQ(readPlainFile(inTemp("a.txt")), (Bytes{'o' ^ 0x5A, 'k' ^ 0x5A}));
    setScrambleKey(0);
}

TEST(FilesTest, WritingReplacesTheWholeFileAndLeavesNothingBeside) {
    put("written/folder/a.txt", "a longer text");
    put("written/folder/a.txt", "short");
    EXPECT_EQ(readText(inTemp("written/folder/a.txt")), "short");
    EXPECT_FALSE(writeFile(inTemp("missing/a.txt"), "text"));
    EXPECT_FALSE(writeFile(inTemp("written/folder"), "text"));
    EXPECT_EQ(filesIn(inTemp("written/folder")), std::vector<std::string>{"a.txt"});
    EXPECT_EQ(filesIn(inTemp("written")), std::vector<std::string>{});
    EXPECT_EQ(foldersIn(inTemp("written")), std::vector<std::string>{"folder"});
}

TEST(FilesTest, APathThatMayLeaveItsFolderIsRefused) {
    for (const char* good : {"a.png", "ui/a.png", "..a", "a..", "日本 1.png"}) EXPECT_TRUE(staysInside(good)) << good;
    for (const char* bad : {"", "/a", "..", "../a", "a/../../b", "a/..", "./a", "a/", "a\\..\\b", "a\nb"})
        EXPECT_FALSE(staysInside(bad)) << bad;
}

TEST(FilesTest, Base64IsWrittenAndReadAndRefusedWhenDamaged) {
    auto bytes = [](std::string text) { return Bytes(text.begin(), text.end()); };
    const std::pair<const char*, const char*> pairs[] = {
        {"", ""}, {"a", "YQ=="}, {"ab", "YWI="}, {"abc", "YWJj"}, {"\xFF\xFE?", "//4/"}};
    for (auto [plain, coded] : pairs) {
        EXPECT_EQ(toBase64(bytes(plain)), coded);
        EXPECT_EQ(fromBase64(coded), bytes(plain));
    }
    EXPECT_EQ(fromBase64(" YW\r\nJj\n"), bytes("abc"));
    for (const char* damaged : {"YQ", "YQ=", "YQ==YQ==", "Y===", "Y_==", "YQ=a"})
        EXPECT_EQ(fromBase64(damaged), std::nullopt) << damaged;
}

TEST(FilesTest, TextIsConvertedToUtf16AndBackAndDamageIsReplaced) {
    const std::pair<std::string, std::u16string> pairs[] = {{"aé日本", u"aé日本"},
                                                            {"サイコロ🎲!", u"サイコロ🎲!"},
                                                            {"\U0010FFFF", u"\U0010FFFF"},
                                                            {std::string(1, '\0'), {0}}};
    for (auto& [utf8, utf16] : pairs) {
        EXPECT_EQ(toUtf16(utf8), utf16);
        EXPECT_EQ(toUtf8(utf16), utf8);
    }
    const std::pair<const char*, std::u16string> damaged[] = {
        {"a\xE3\x81", u"a�"}, {"\xC0\xAF", u"��"}, {"\xED\xA0\x80", u"�"}, {"\xFFz", u"�z"}, {"\xE3z", u"�z"}};
    for (auto& [utf8, utf16] : damaged) EXPECT_EQ(toUtf16(utf8), utf16);
    EXPECT_EQ(toUtf8({0xD83C, 'a', 0xDFB2}), "�a�");
}
