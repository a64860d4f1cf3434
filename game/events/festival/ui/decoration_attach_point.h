// A place in the interface that shows one decoration of the current festival.
#pragma once

#include "engine/core/routine.h"
#include "engine/objects/scene_object.h"
#include "game/base/definition_base.h"
#include "game/enums/decoration_type.h"
#include "game/util/ptr.h"

namespace game {

class DecorationDefinition;
class ResourceBase;
class WidgetImage;

// A sprite or texture goes to the target's WidgetImage; an instance of a template becomes the target's child.
class DecorationAttachPoint : public DefinitionBase {
	RECORD(DecorationAttachPoint, DefinitionBase)
	FIELDS(m_decoration_type, m_target)

	game::DecorationType DecorationType() const { return m_decoration_type; }
	engine::SceneObject* Target() const { return m_target.get(); }
	int32_t ResourceLoadCounter() const { return m_resource_load_counter; }
	void set_ResourceLoadCounter(int32_t count); // also moves UIManager's shared count
	bool IsShowing();

	bool is_valid(const Ptr<DecorationDefinition>& decoration); // whether the target can show it
	void load(engine::Component* host); // The host runs the routine and must own this point.
	void return_to_pool();

private:
	WidgetImage* image();
	engine::Routine load_routine();

	game::DecorationType m_decoration_type = game::DecorationType::Invalid;
	engine::Ref<engine::SceneObject> m_target;
	engine::Ref<ResourceBase> m_decoration; // the attached instance
	int32_t m_resource_load_counter = 0;
	engine::Ref<WidgetImage> m_widget_image;
	engine::RoutineSlot m_coroutine_load;
};

} // namespace game
