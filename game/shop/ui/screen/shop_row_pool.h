// Makes the shop's rows while the game loads, so that opening the shop does not cost a long frame.
#pragma once

namespace engine {
class SceneObject;
}

namespace game {

void preload_shop_rows(engine::SceneObject& parent); // the rows end up in the pool, not under `parent`

} // namespace game
