#pragma once
#include "Utils/IntVec2.h"
#include "engine/base/Geometry.h"
#include <cstdint>
#include <string>
#include <vector>

// Splitting, formatting and encrypting texts.
namespace PWUtils::StringUtil {

// Cut at each of the delimiters; an empty text is one empty piece.
std::vector<std::string> split(const std::string& text, const std::string& delimiters);
// A piece that is not a number reads as 0.
std::vector<int> split_int(const std::string& text, const std::string& delimiters);
std::string join_int(const std::vector<int>& numbers, const std::string& separator);
std::string replaceWord(std::string text, const std::string& word, const std::string& by);
// A line break that the master data spells "\n", some with the yen sign of Japanese keyboards, becomes a real one.
std::string withLineBreaks(std::string text);
// Puts the values where a text of the master data says "%d" or "%s", in order: fill("%d個", {"3"}).
std::string fill(const std::string& text, const std::vector<std::string>& values);
// Like printf, into a text.
[[gnu::format(printf, 1, 2)]] std::string format(const char* pattern, ...);
std::string getUrlEncodedText(const std::string& text);

std::string commaFormat(long long number);     // 1,234,567
std::string commaFormatDouble(double number);  // 1,234.5
std::string kanjiFormat(long long gai, long long kei, long long cho, long long oku, long long man, long long rest);
std::string padded(std::int64_t number, int digits);     // 007
std::string getFormatElapsedTime(std::int64_t seconds);  // 1日2時間3分

// Conversions of positions, "x,y", and hexadecimal colours, "ff8000". A missing part reads as 0.
std::string getStrFromPos(engine::Vec2 position);
std::string getStrFromIntPos(IntVec2 position);
engine::Vec2 getPosFromString(const std::string& text);
IntVec2 getIntPosFromString(const std::string& text);
engine::Color getColorFromString(const std::string& text);

// Cuts the text to `maxLength` UTF-16 units; with `ellipsis`, a cut text ends in "…".
std::string getAbridgeText(const std::string& text, int maxLength, bool ellipsis);

// AES-256 with the key that the game and its server share, as Base64. What cannot be decrypted is an empty text.
std::string encryptText(const std::string& text);
std::string decryptText(const std::string& text);

}  // namespace PWUtils::StringUtil
