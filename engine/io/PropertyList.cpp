#include "engine/io/PropertyList.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <pugixml.hpp>

namespace engine {

namespace {

constexpr int maxDepth = 64;

std::optional<Value> read(pugi::xml_node node, int depth);

// <dict><key>NAME</key><string>VALUE</string>...</dict>. `depth`: how many maps and lists are around it.
std::optional<Value> readMap(pugi::xml_node node, int depth) {
    Value::Map map;
    pugi::xml_node key = node.first_child();
    while (key) {
        const bool isKey = std::strcmp(key.name(), "key") == 0;
        if (!isKey) return {};
        const pugi::xml_node valueNode = key.next_sibling();
        std::optional<Value> value = read(valueNode, depth + 1);
        if (!value) return {};
        map.insert_or_assign(key.text().get(), std::move(*value));
        key = valueNode.next_sibling();
    }
    return map;
}

// <array><string>VALUE</string>...</array>
std::optional<Value> readList(pugi::xml_node node, int depth) {
    Value::List list;
    for (pugi::xml_node entry : node.children()) {
        std::optional<Value> value = read(entry, depth + 1);
        if (!value) return {};
        list.push_back(std::move(*value));
    }
    return list;
}

Value readInteger(const char* text) {
    const double number = std::strtod(text, nullptr);
    const bool fits = std::abs(number) <= std::numeric_limits<int>::max();
    return fits ? Value(static_cast<int>(number)) : Value(number);
}

// Reads an element such as <integer>5</integer>. Nullopt if its kind is unknown, or it is nested too deep.
std::optional<Value> read(pugi::xml_node node, int depth) {
    const std::string kind = node.name();
    const char* text = node.text().get();
    if (depth > maxDepth) return {};
    if (kind == "dict") return readMap(node, depth);
    if (kind == "array") return readList(node, depth);
    if (kind == "string" || kind == "data" || kind == "date") return Value(text);
    if (kind == "integer") return readInteger(text);
    if (kind == "real") return Value(std::strtod(text, nullptr));
    if (kind == "true" || kind == "false") return Value(kind == "true");
    return {};
}

}  // namespace

std::optional<Value> readPropertyList(const std::string& file) {
    std::optional<Bytes> bytes = readFile(file);
    if (!bytes) {
        logError("Property list %s is missing", file.c_str());
        return {};
    }
    pugi::xml_document document;
    pugi::xml_parse_result parsed = document.load_buffer_inplace(bytes->data(), bytes->size());
    std::optional<Value> value;
    if (parsed) value = read(document.child("plist").first_child(), /*depth=*/0);
    if (!value)
        logError("Property list %s is broken: %s", file.c_str(), parsed ? "unknown element" : parsed.description());
    return value;
}

}  // namespace engine
