// Furniture, visitors and clothes as the rooms show them.
#include "Element/DebugMenu/DebugPages.h"

void DebugPages::setGimmickDemoList(DebugMenu&) {}
void DebugPages::setGimmickCharaDemoList(DebugMenu&) {}
void DebugPages::setClothesDemoList(DebugMenu&) {}
