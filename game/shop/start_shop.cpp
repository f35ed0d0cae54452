#include "game/shop/start_shop.h"

#include "engine/core/container.h"
#include "game/shop/delivery.h"

namespace Game {

void RegisterPurchases() { DeduzUrazod::Container::Register<IDelivery>(std::make_shared<Delivery>()); }

}  // namespace Game
