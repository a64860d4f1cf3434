// The state of content that is still missing, with buttons to fetch it.
#pragma once

#include "game/resources/asset_bundle_manager.h"
#include "game/ui/base/widget_base.h"

namespace engine {
class UIBasicSprite;
}

namespace game {

// Hides itself once all its bundles are on disk.
class WidgetAssetBundle : public WidgetBase {
	COMPONENT(WidgetAssetBundle, WidgetBase)
	FIELDS(m_progress_bar_width_max, m_display_decline, m_display_missing, m_display_no_internet,
	       m_display_progress, m_label_progress, m_progress_bar)
	ACTIONS(on_confirm_click, on_decline_click, on_download_popup_click, on_show_popup_click)

	using Types = AssetBundleManager::Types;
	void populate(const Types& types);
	void refresh() override;

	void on_confirm_click();
	void on_decline_click();
	void on_download_popup_click();
	void on_show_popup_click();

protected:
	void add_listeners() override;

private:
	using Display = engine::Ref<engine::SceneObject>;
	void show_display(const Display& display); // hides the other displays
	void show_progress(float progress);
	void start_progress();
	engine::Routine progress_routine();

	int32_t m_progress_bar_width_max = 0;
	Display m_display_decline;
	Display m_display_missing;
	Display m_display_no_internet;
	Display m_display_progress;
	Label m_label_progress;
	engine::Ref<engine::UIBasicSprite> m_progress_bar;

	Types m_asset_bundle_types;
	engine::RoutineSlot m_coroutine_progress;
};

} // namespace game
