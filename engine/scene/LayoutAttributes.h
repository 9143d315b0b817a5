#pragma once
#include "engine/scene/Node.h"
#include <array>
#include <functional>
#include <string_view>

namespace engine {

struct LayoutElement;

// Sets one attribute of a node, if the node's class has it.
using Setting = std::function<void(Node&)>;

using NodeFactory = Node* (*)();
NodeFactory findNodeFactory(std::string_view elementName);  // null for an unknown element

// In the order in which they must be called. Logs an error for each attribute that is unknown or has an invalid value.
std::vector<Setting> readSettings(const LayoutElement& element);
// Empty if such an element does not have the attribute, or the value is invalid.
Setting readSetting(std::string_view elementName, std::string_view attribute, std::string_view value);

struct InterpolatedAttribute {
    using Numbers = std::array<float, 4>;
    std::string_view name;
    // Removes the value from the front of `text`. Returns false if it is invalid.
    bool (*read)(std::string_view& text, Numbers& numbers);
    void (*write)(Node& node, const Numbers& numbers);
};
// Null if animations can only change the attribute in steps.
const InterpolatedAttribute* findInterpolated(std::string_view attribute);

}  // namespace engine
