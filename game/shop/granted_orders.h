// Records in the save which store orders have been granted, so that none is granted twice.
#pragma once

namespace game {

void keep_granted_orders_in_save(); // call before IAPManager::initialize

} // namespace game
