// What flies or rises over the screen: rewards on their way to a counter, candies to the board, short texts.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/base/scene_node.h"
#include "game/hud/flyoffs/flyoff_base.h"
#include "game/resources/resource_manager.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

class CurrencyDelta;
enum class CurrencyType : int32_t;

// Makes fly-offs by their class and lets them fly, above the interface or above all of it.
// Placeholder: requesters, delays, a template for each currency, and pausing the counters.
class FlyoffManager : public ManagerSingleton<FlyoffManager> {
	COMPONENT(FlyoffManager, ManagerSingleton<FlyoffManager>)
	FIELDS(m_panel_transform_ui, m_panel_transform_world)

	static constexpr float SPAWN_DELAY = 0.075f; // seconds between two icons of one run

	// Answers how many seconds it takes. Without a template that is none, and whoever waits for its end is
	// called at once. Some fly-offs are told what they carry.
	template<class T, class... Data>
	static float show_flyoff(const FlyoffOptions& options, const Data&... data)
	{
		T* const flyoff = create<T>(UITemplateManager::get_resource_id<T>());
		if (flyoff) (flyoff->populate(data), ...);
		return play(flyoff, options);
	}
	// Answers how many seconds the text rises; 0 when it could not be made.
	static float show_flyoff_text(const std::string& text, engine::SceneObject* origin);

	// ---- Currencies, to their counters; more icons for more, but never many
	static float show_flyoffs(CurrencyType type, double amount, SceneNode start, bool show_text);
	static float show_flyoffs(const CurrencyDelta& delta, SceneNode start, bool show_text);
	static int32_t get_flyoff_count(double amount);

	template<class T> static bool is_active(FlyoffDepth depth)
	{
		const engine::SceneObject* const panel = get_transform(depth);
		return panel && panel->in_children<T>(false);
	}
	static bool is_active(CurrencyType type, FlyoffDepth depth);
	static engine::SceneObject* get_transform(FlyoffDepth depth);

	static void skip_all() { on_flyoff_skip_event(); } // to their ends
	static inline engine::Event<> on_flyoff_skip_event;
	static void toggle_depth(FlyoffDepth depth, bool is_visible);
	static void toggle_all_depths(bool is_visible);

private:
	template<class T> static T* create(const ResourceID* id)
	{
		engine::SceneObject* const panel = get_transform(FlyoffDepth::UI);
		return id && panel ? ResourceManager::create<T>(*id, panel, true) : nullptr;
	}
	static float play(FlyoffBase* flyoff, const FlyoffOptions& options);

	engine::Ref<engine::SceneObject> m_panel_transform_ui, m_panel_transform_world;
};

} // namespace game
