#include "server/Cipher.h"
#include <gtest/gtest.h>

using server::Cipher;

// These texts come from the game's own cipher, whose requests the server has to read.
TEST(ServerCipherTest, TheServerEncryptsAndDecryptsLikeTheGame) {
    const Cipher cipher("000102030405060708090a0b0c0d0e0f101112131415161718191a1b1c1d1e1f",
                        "000102030405060708090a0b0c0d0e0f");
    const std::pair<std::string, std::string> texts[] = {{"1600000000", "w620t/2P2na8OSzdGl7ClQ=="},
                                                         {"tok1", "a+lUcAHeKXpL4mpJ0jQL6w=="},
                                                         {"2400", "ISRRVvvrEydwntb/cxJAoA=="}};
    for (auto& [plain, encrypted] : texts) {
        EXPECT_EQ(cipher.encrypt(plain), encrypted);
        EXPECT_EQ(cipher.decrypt(encrypted), plain);
    }
    const std::pair<long, std::string> numbers[] = {
        {0, "5/yI/2aDcWESFVJJ3rDchA=="}, {120, "25EzVFS3MSCLNkZQSUY6Nw=="}, {800, "YFgGx62Ne1nmGj1iA8MR7g=="}};
    const std::string token = "tok1";
    for (auto& [plain, encrypted] : numbers) {
        EXPECT_EQ(cipher.encryptNumber(plain, token), encrypted);
        EXPECT_EQ(cipher.decryptNumber(encrypted, token), plain);
    }
    const std::string withLineBreaks = "25EzVFS3\nMSCLNkZQ SUY6Nw==\n";
    EXPECT_EQ(cipher.decryptNumber(withLineBreaks, token), 120);
    for (const std::string& invalid :
         {cipher.encryptNumber(120, "tok2"), cipher.encrypt("tok1,"), cipher.encrypt("tok1,12x"), cipher.encrypt("tok"),
          std::string("===="), std::string("25EzVFS3"), std::string()})
        EXPECT_EQ(cipher.decryptNumber(invalid, token), std::nullopt) << invalid;
}

TEST(ServerCipherTest, AFormIsDecodedAndItsInvalidEscapesStayAsTheyAre) {
    const server::Fields fields = server::readForm("a=1&b=%E8%8A%B1+x%2B%zz%2&c&d=\"\"&e=x=y");
    EXPECT_EQ(fields, (server::Fields{{"a", "1"}, {"b", "花 x+%zz%2"}, {"c", ""}, {"d", "\"\""}, {"e", "x=y"}}));
}
