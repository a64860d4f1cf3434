// What AnimalResourceLoader needs from a widget that shows an animal.
#pragma once

#include <cstdint>
#include <string>

namespace engine {
class SceneObject;
}

namespace game {

class RenderQueueTarget;
class ResourceID;
class WidgetImage;
class WorldObjectAnimal;
enum class AssetBundleType : int32_t;
enum class Rarity : int32_t;

class IWidgetAnimal {
public:
	virtual ~IWidgetAnimal() = default;

	virtual AssetBundleType AssetBundleTypeAnimal() const = 0;
	virtual engine::SceneObject* AttachPointWorldObject() const = 0; // Null: the widget shows no model.
	virtual bool IsLoading() const = 0;
	virtual WidgetImage* Portrait() const = 0; // Null: the widget shows no portrait.
	virtual std::string PortraitName() const = 0;
	virtual game::Rarity Rarity() const = 0;
	virtual RenderQueueTarget* RenderTarget() const = 0;            // The model is drawn in front of it.
	virtual game::WorldObjectAnimal* WorldObjectAnimal() const = 0; // The model shown now, or null.
	virtual const ResourceID* WorldObjectID() const = 0;            // The model wanted, or null.

	virtual void refresh_color() = 0;
	virtual void refresh_world_object_animal() = 0;
	virtual void remove_world_object_animal() = 0;
	virtual void set_world_object_animal(game::WorldObjectAnimal* world_object) = 0;
};

} // namespace game
