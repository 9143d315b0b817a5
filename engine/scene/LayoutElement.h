#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// An XML element of a layout file. It also has the attributes and children that it inherits from other elements.
struct LayoutElement {
    std::string elementName;  // such as "text" for <text>
    std::string location;     // the file and line for error messages, such as "popup.csb:12"
    std::map<std::string, std::string, std::less<>> attributes;
    std::vector<LayoutElement> children;

    const std::string& operator[](std::string_view attribute) const;  // "" when the attribute is absent
    bool has(std::string_view attribute) const { return attributes.count(attribute); }
    bool isAnimation() const { return elementName == "animation"; }
};

// Reads the root element of a file. Returns null if the file is missing or broken; the logged error names `referrer`,
// the file and line that mention this file.
std::shared_ptr<const LayoutElement> readLayoutElement(const std::string& file, const std::string& referrer);

// Finds an element by its name, or by "PARENT/NAME". Returns all elements on the path from the root to that element,
// without the root; an empty list if there is no such element. Of several elements with that name, finds the one
// nearest to the root.
std::vector<const LayoutElement*> findPathTo(const LayoutElement& root, std::string_view name);

}  // namespace engine
