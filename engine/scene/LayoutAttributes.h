#pragma once
#include "engine/scene/Node.h"
#include <array>
#include <functional>
#include <string_view>

namespace engine {

struct LayoutElement;

// Applies one attribute's value to a node. It does nothing to a node of the wrong class.
using Setting = std::function<void(Node&)>;

// The factory for the nodes of an XML element name; null for an unknown name.
Node* (*findLayoutKind(std::string_view name))();

// The settings for all attributes of an element, in the order in which they must be applied to a node like `sample`.
// Attributes that do not fit are logged.
std::vector<Setting> readSettings(const LayoutElement& element, const Node& sample);
// The setting for one attribute. Empty when nodes like `sample` lack the attribute, or the value is invalid.
Setting readSetting(const Node& sample, std::string_view attribute, std::string_view value);

// An attribute that animations can interpolate between keys.
struct Glide {
    using Numbers = std::array<float, 4>;
    std::string_view name;
    bool (*read)(std::string_view& text, Numbers& numbers);  // consumes one value from `text`
    void (*write)(Node& node, const Numbers& numbers);
};
const Glide* findGlide(std::string_view attribute);

}  // namespace engine
