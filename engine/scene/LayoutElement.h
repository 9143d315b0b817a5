#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// An XML element of a layout file, including the attributes and children that it inherits from other elements.
struct LayoutElement {
    std::string kind;
    std::string place;  // file and line for error messages: "popup.csb:12"
    std::map<std::string, std::string, std::less<>> attributes;
    std::vector<LayoutElement> children;

    const std::string& operator[](std::string_view attribute) const;  // "" when the attribute is absent
    bool has(std::string_view attribute) const { return attributes.count(attribute); }
    bool isAnimation() const { return kind == "animation"; }
};

// The root element of the file. A missing or broken file gives null and is logged with `referrer`, the place that
// refers to it.
std::shared_ptr<const LayoutElement> readLayoutElement(const std::string& file, const std::string& referrer);

// The elements from below the root down to the node called `name`, which may be "parent/name". Of several matches the
// shallowest wins, then the first. Empty when there is none.
std::vector<const LayoutElement*> findElement(const LayoutElement& root, std::string_view name);

}  // namespace engine
