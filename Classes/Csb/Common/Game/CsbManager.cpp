#include "Csb/Common/Game/CsbManager.h"

CsbManager* CsbManager::getInstance() {
    static auto* manager = new CsbManager;
    return manager;
}
