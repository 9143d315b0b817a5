#pragma once
#include "engine/scene/Node.h"
#include <array>
#include <functional>
#include <string_view>

namespace engine {

struct LayoutElement;

// Applies one attribute's value to a node. It does nothing to a node of the wrong class.
using Setting = std::function<void(Node&)>;

// Makes a node of the class that belongs to an XML element, such as a Text for <text>.
using NodeFactory = Node* (*)();
NodeFactory findNodeFactory(std::string_view elementName);  // null for an unknown element

// The settings for all attributes of an element, in the order in which they must be applied to a node like `sample`.
// Attributes that do not fit are logged.
std::vector<Setting> readSettings(const LayoutElement& element, const Node& sample);
// The setting for one attribute. Empty when nodes like `sample` lack the attribute, or the value is invalid.
Setting readSetting(const Node& sample, std::string_view attribute, std::string_view value);

// An attribute that animations can interpolate between keys.
struct InterpolatedAttribute {
    using Numbers = std::array<float, 4>;
    std::string_view name;
    bool (*read)(std::string_view& text, Numbers& numbers);  // removes the value from the front of `text`
    void (*write)(Node& node, const Numbers& numbers);
};
const InterpolatedAttribute* findInterpolated(std::string_view attribute);  // null for one that changes in steps

}  // namespace engine
