#pragma once
#include "engine/scene/Node.h"
#include <array>
#include <functional>
#include <string_view>

namespace engine {

struct LayoutElement;

// What an attribute does to a node. It leaves nodes alone that are of another kind.
using Setting = std::function<void(Node&)>;

// What makes a node for that kind of element; null when there is no such kind.
Node* (*findLayoutKind(std::string_view name))();

// All attributes of an element, in the order in which they are to be set, for nodes like `sample`. What does not fit is
// logged.
std::vector<Setting> readSettings(const LayoutElement& element, const Node& sample);
// One attribute alone. Empty when they have none of that name, or when it cannot have that value.
Setting readSetting(const Node& sample, std::string_view attribute, std::string_view value);

// An attribute that animations can move evenly from one value to the next.
struct Glide {
    using Numbers = std::array<float, 4>;
    std::string_view name;
    bool (*read)(std::string_view& text, Numbers& numbers);  // takes what it needs from the text
    void (*write)(Node& node, const Numbers& numbers);
};
const Glide* findGlide(std::string_view attribute);

}  // namespace engine
