#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// An XML element of a layout file, with all that it inherits from other elements.
struct LayoutElement {
    std::string elementName;
    std::string location;  // for error messages, such as "popup.csb:12"
    std::map<std::string, std::string, std::less<>> attributes;
    std::vector<LayoutElement> children;

    const std::string& operator[](std::string_view attribute) const;  // "" if it is absent
    bool has(std::string_view attribute) const { return attributes.count(attribute); }
    bool isAnimation() const { return elementName == "animation"; }
};

// The root element; null if the file is missing or broken. `referrer`: the file and line that mention it, for the log.
std::shared_ptr<const LayoutElement> readLayoutElement(const std::string& file, const std::string& referrer);

// Finds the element "NAME" or "PARENT/NAME"; of several, the one nearest to the root. Returns the path from the root to
// it, without the root; empty if there is none.
std::vector<const LayoutElement*> findPathTo(const LayoutElement& root, std::string_view name);

}  // namespace engine
