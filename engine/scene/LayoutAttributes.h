#pragma once
#include "engine/scene/Node.h"
#include <array>
#include <functional>
#include <string_view>

namespace engine {

struct LayoutElement;

// A function that sets one attribute of a node to the value from a layout. It does nothing to a node of the wrong
// class.
using Setting = std::function<void(Node&)>;

// A function that creates the node for an XML element, such as a Text for <text>.
using NodeFactory = Node* (*)();
NodeFactory findNodeFactory(std::string_view elementName);  // null for an unknown element

// Returns the functions that set an element's attributes on its node, in the order in which they must be called. Logs
// an error for each attribute that the node's class does not have, or whose value is invalid.
std::vector<Setting> readSettings(const LayoutElement& element);
// Returns the setting for one attribute. It is empty if such an element does not have the attribute, or the value is
// invalid.
Setting readSetting(std::string_view elementName, std::string_view attribute, std::string_view value);

// An attribute that an animation can change smoothly, since its value consists of numbers.
struct InterpolatedAttribute {
    using Numbers = std::array<float, 4>;
    std::string_view name;
    // Reads a value from the front of `text`, and removes it there. Returns false if the value is invalid.
    bool (*read)(std::string_view& text, Numbers& numbers);
    void (*write)(Node& node, const Numbers& numbers);  // sets the node's attribute to that value
};
const InterpolatedAttribute*
findInterpolated(std::string_view attribute);  // null if the attribute cannot change smoothly

}  // namespace engine
