#include "Csb/Common/CsbManager.h"

CsbManager* CsbManager::getInstance() {
    static auto* manager = new CsbManager;
    return manager;
}
