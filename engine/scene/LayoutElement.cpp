#include "engine/scene/LayoutElement.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include <algorithm>
#include <map>
#include <pugixml.hpp>

namespace engine {

namespace {

constexpr int mostElements = 5000;  // per layout, including inherited ones

int count(const LayoutElement& element) {
    int all = 1;
    for (auto& child : element.children) all += count(child);
    return all;
}

// Makes `own` inherit from `base` whatever it does not define itself.
void takeOver(LayoutElement& own, const LayoutElement& base) {
    if (own.has("sheets")) own.attributes["sheets"] += " " + base["sheets"];
    own.attributes.insert(base.attributes.begin(), base.attributes.end());

    std::vector<LayoutElement> children = base.children;
    for (LayoutElement& child : own.children) {
        const std::string& name = child["name"];
        auto same = std::find_if(children.begin(), children.end(), [&](const LayoutElement& other) {
            return !name.empty() && other["name"] == name && other.isAnimation() == child.isAnimation();
        });
        if (same == children.end()) {
            children.push_back(std::move(child));
            continue;
        }
        if (same->kind == child.kind && !child.isAnimation()) takeOver(child, *same);
        *same = std::move(child);
    }
    own.children = std::move(children);
}

// Reads one layout and the files that it inherits from.
class Reader {
public:
    std::shared_ptr<const LayoutElement> read(const std::string& file, const std::string& asker) {
        if (auto known = _files.find(file); known != _files.end()) {
            if (known->second.isOpen) logError("%s: \"%s\" starts from itself", asker.c_str(), file.c_str());
            return known->second.isOpen ? nullptr : known->second.root;
        }
        File& source = _files[file];
        source.name = file;
        if (auto text = readText(file)) {
            source.text = std::move(*text);
            read(source);
        } else {
            logError("%s: there is no layout \"%s\"", asker.c_str(), file.c_str());
        }
        source.isOpen = false;
        return source.root;
    }

private:
    struct File {
        std::string name, text;
        std::shared_ptr<LayoutElement> root;
        bool isOpen = true;

        std::string place(std::ptrdiff_t offset) const {
            return name + ":" + std::to_string(1 + std::count(text.begin(), text.begin() + offset, '\n'));
        }
    };

    void read(File& file) {
        pugi::xml_document document;
        auto result =
            document.load_buffer(file.text.data(), file.text.size(), pugi::parse_default, pugi::encoding_utf8);
        if (!result) {
            logError("%s: %s", file.place(result.offset).c_str(), result.description());
            return;
        }
        file.root = std::make_shared<LayoutElement>();
        read(document.document_element(), file, *file.root);
    }

    void read(pugi::xml_node xml, const File& file, LayoutElement& element) {
        element.kind = xml.name();
        element.place = file.place(xml.offset_debug());
        for (auto attribute : xml.attributes()) element.attributes.emplace(attribute.name(), attribute.value());
        for (auto child : xml.children())
            if (child.type() == pugi::node_element && hasRoom(1, element))
                read(child, file, element.children.emplace_back());
        if (element.has("like")) startFrom(element["like"], file, element);
    }

    // `source` is "FILE.csb", "FILE.csb/NODE", or the name of an earlier node in this file.
    void startFrom(const std::string& source, const File& file, LayoutElement& element) {
        constexpr std::string_view ending = ".csb";
        std::size_t end = source.find(ending);
        std::shared_ptr<const LayoutElement> root = file.root;
        std::string_view node = source;
        if (end != std::string::npos) {
            root = read(source.substr(0, end + ending.size()), element.place);
            node.remove_prefix(std::min(end + ending.size() + 1, node.size()));
        }
        if (!root) return;
        const LayoutElement* base = root.get();
        if (!node.empty()) {
            auto way = findElement(*root, node);
            base = way.empty() || way.back() == &element ? nullptr : way.back();
        }
        if (!base)
            logError("%s: there is no node \"%s\" to start from", element.place.c_str(), source.c_str());
        else if (hasRoom(count(*base), element))
            takeOver(element, LayoutElement(*base));
    }

    bool hasRoom(int elements, const LayoutElement& where) {
        if (elements <= _room) {
            _room -= elements;
            return true;
        }
        if (_room > 0) logError("%s: the layout has more than %d elements", where.place.c_str(), mostElements);
        _room = 0;
        return false;
    }

    std::map<std::string, File> _files;
    int _room = mostElements;
};

}  // namespace

const std::string& LayoutElement::operator[](std::string_view attribute) const {
    static const std::string none;
    auto found = attributes.find(attribute);
    return found == attributes.end() ? none : found->second;
}

std::shared_ptr<const LayoutElement> readLayoutElement(const std::string& file, const std::string& asker) {
    return Reader().read(file, asker);
}

std::vector<const LayoutElement*> findElement(const LayoutElement& root, std::string_view name) {
    using Way = std::vector<const LayoutElement*>;
    auto leadsTo = [name](const Way& way) {
        std::string_view rest = name;
        for (auto node = way.rbegin(); node != way.rend(); ++node) {
            const std::string& own = (**node)["name"];
            if (!rest.ends_with(own)) return false;
            rest.remove_suffix(own.size());
            if (rest.empty()) return true;
            if (rest.back() != '/') return false;
            rest.remove_suffix(1);
        }
        return false;
    };
    std::vector<Way> ways = {{}};
    for (std::size_t i = 0; i < ways.size(); ++i) {
        const LayoutElement& parent = ways[i].empty() ? root : *ways[i].back();
        for (auto& child : parent.children) {
            if (child.isAnimation()) continue;
            Way way = ways[i];
            way.push_back(&child);
            if (leadsTo(way)) return way;
            ways.push_back(std::move(way));
        }
    }
    return {};
}

}  // namespace engine
