#include "engine/platform/Application.h"

namespace engine {

namespace {
Size view{640, 1136};
}

Size viewSize() { return view; }
void setViewSize(Size size) { view = size; }

}  // namespace engine
