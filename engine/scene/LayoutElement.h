#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// An element of a layout file as it was written, with what it took over from others.
struct LayoutElement {
    std::string kind;
    std::string place;  // "popup.csb:12", for whoever has to mend it
    std::map<std::string, std::string, std::less<>> attributes;
    std::vector<LayoutElement> children;

    const std::string& operator[](std::string_view attribute) const;  // "" when it is not written
    bool has(std::string_view attribute) const { return attributes.count(attribute); }
    bool isAnimation() const { return kind == "animation"; }
};

// The outermost element of the file; null when it is missing or broken, which is logged. `asker` is who names it.
std::shared_ptr<const LayoutElement> readLayoutElement(const std::string& file, const std::string& asker);

// The way from the root, which is left out, down to the node of that name, or "parent/name". Of several nodes the
// outermost is meant, and of these the first. Empty when there is none.
std::vector<const LayoutElement*> findElement(const LayoutElement& root, std::string_view name);

}  // namespace engine
