#pragma once
#include "engine/base/Value.h"
#include <optional>
#include <string>

namespace engine {

// For sprite sheets, particle settings and rows of data. Nullopt for a missing or broken file, which is logged.
std::optional<Value> readPropertyList(const std::string& file);

}  // namespace engine
