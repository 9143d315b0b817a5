#include "engine/base/ClassName.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include <map>
#include <regex>

namespace engine {

namespace {

template <class Matches> Node* firstBelow(Node* root, Matches matches) {
    for (auto& child : root->children()) {
        if (matches(child->name())) return child.get();
        if (Node* deeper = firstBelow(child.get(), matches)) return deeper;
    }
    return nullptr;
}

template <class Matches> void allBelow(Node* root, Matches matches, std::vector<Node*>& found) {
    for (auto& child : root->children()) {
        if (matches(child->name())) found.push_back(child.get());
        allBelow(child.get(), matches, found);
    }
}

}  // namespace

Node* findNode(Node* root, std::string_view path) {
    while (root && !path.empty()) {
        bool anywhere = path.starts_with("//");
        path.remove_prefix(anywhere ? 2 : path.front() == '/' ? 1 : 0);
        std::string_view name = path.substr(0, path.find('/'));
        path.remove_prefix(name.size());
        root = anywhere ? firstBelow(root, [name](const std::string& other) { return other == name; })
                        : root->child(std::string(name));
    }
    return root;
}

void logMissingNode(Node* root, std::string_view path, const char* kind) {
    logError("There is no %s \"%.*s\" below \"%s\"", className(kind).c_str(), static_cast<int>(path.size()),
             path.data(), root ? root->name().c_str() : "nothing");
}

std::vector<Node*> findAll(Node* root, std::string_view name) {
    std::vector<Node*> found;
    if (root) allBelow(root, [name](const std::string& other) { return other == name; }, found);
    return found;
}

std::vector<Node*> findMatching(Node* root, const std::string& pattern) {
    std::vector<Node*> found;
    static std::map<std::string, std::regex> expressions;  // compiling one takes longer than most searches
    const std::regex& expression = expressions.try_emplace(pattern, pattern).first->second;
    if (root) allBelow(root, [&](const std::string& name) { return std::regex_match(name, expression); }, found);
    return found;
}

}  // namespace engine
