#pragma once
#include "Utils/IntVec2.h"
#include "engine/base/Geometry.h"
#include <cstdint>
#include <string>
#include <vector>

// Splitting, formatting and encrypting texts.
namespace PWUtils::StringUtil {

// Each character of `delimiters` separates two parts. An empty text has one part, which is empty.
std::vector<std::string> split(const std::string& text, const std::string& delimiters);
// The same for numbers. A part that is not a number becomes 0.
std::vector<int> split_int(const std::string& text, const std::string& delimiters);
std::string join_int(const std::vector<int>& numbers, const std::string& separator);
std::string replaceWord(std::string text, const std::string& word, const std::string& by);
// Makes line breaks of what the master data writes as two characters: "\n", or "¥n" from Japanese keyboards.
std::string withLineBreaks(std::string text);
// Replaces each "%d" or "%s" in a text of the master data by the next value: fill("%d個", {"3"}) is "3個".
std::string fill(const std::string& text, const std::vector<std::string>& values);
// Like printf, but returns the text.
[[gnu::format(printf, 1, 2)]] std::string format(const char* pattern, ...);
std::string getUrlEncodedText(const std::string& text);

std::string commaFormat(long long number);     // 1,234,567
std::string commaFormatDouble(double number);  // 1,234.5
// Writes a number by its Japanese units: 1,234,567,890 is 12億3456万. The part below 10,000 (`rest`) is left out.
std::string kanjiFormat(long long gai, long long kei, long long cho, long long oku, long long man, long long rest);
std::string padded(std::int64_t number, int digits);     // with zeros in front: 007
std::string getFormatElapsedTime(std::int64_t seconds);  // 1日2時間3分

// Conversions of positions, "x,y", and hexadecimal colours, "ff8000". A missing part reads as 0.
std::string getStrFromPos(engine::Vec2 position);
std::string getStrFromIntPos(IntVec2 position);
engine::Vec2 getPosFromString(const std::string& text);
IntVec2 getIntPosFromString(const std::string& text);
engine::Color getColorFromString(const std::string& text);

// Cuts the text to `maxLength` UTF-16 units. With `ellipsis`, "…" follows a text that was cut.
std::string getAbridgeText(const std::string& text, int maxLength, bool ellipsis);

// Encrypt and decrypt a text with the key that the game and its server share (AES-256, as Base64). decryptText()
// returns "" when that fails.
std::string encryptText(const std::string& text);
std::string decryptText(const std::string& text);

}  // namespace PWUtils::StringUtil
