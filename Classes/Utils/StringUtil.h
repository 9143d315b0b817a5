#pragma once
#include "Utils/IntVec2.h"
#include "engine/base/Geometry.h"
#include <cstdint>
#include <string>
#include <vector>

namespace PWUtils::StringUtil {

// Splits the text at each character that is in `delimiters`. An empty text has one part, which is empty.
std::vector<std::string> split(const std::string& text, const std::string& delimiters);
// What is no number becomes 0.
std::vector<int> split_int(const std::string& text, const std::string& delimiters);
std::string join_int(const std::vector<int>& numbers, const std::string& separator);
std::string replaceWord(std::string text, const std::string& word, const std::string& by);
// In the master data, a line break is two characters: "\n", or "¥n" from Japanese keyboards.
std::string withLineBreaks(std::string text);
// Replaces each "%d" or "%s" by the next value: fill("%d個", {"3"}) is "3個".
std::string fill(const std::string& text, const std::vector<std::string>& values);
[[gnu::format(printf, 1, 2)]] std::string format(const char* pattern, ...);
std::string getUrlEncodedText(const std::string& text);

std::string commaFormat(long long number);     // "1,234,567"
std::string commaFormatDouble(double number);  // "1,234.5"
// Each parameter is the part with that unit: 12億3456万. The part below 10,000 (`rest`) is left out.
std::string kanjiFormat(long long gai, long long kei, long long cho, long long oku, long long man, long long rest);
std::string padded(std::int64_t number, int digits);     // "007"
std::string getFormatElapsedTime(std::int64_t seconds);  // "1日2時間3分"

// Positions are such as "12,34", colours such as "ff8000". A missing part counts as 0.
std::string getStrFromPos(engine::Vec2 position);
std::string getStrFromIntPos(IntVec2 position);
engine::Vec2 getPosFromString(const std::string& text);
IntVec2 getIntPosFromString(const std::string& text);
engine::Color getColorFromString(const std::string& text);

// `maxLength` is in UTF-16 units, without the ellipsis.
std::string getAbridgeText(const std::string& text, int maxLength, bool ellipsis);

// With the key that the game and its server share (AES-256, as Base64). decryptText() returns "" when it fails.
std::string encryptText(const std::string& text);
std::string decryptText(const std::string& text);

}  // namespace PWUtils::StringUtil
