// Shows what a support patch grants, with the staff's message, and claims it.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace engine {
class UILayoutContainer;
}

namespace game {

class WidgetAnimalInfo;
class WidgetCandyInfo;
class WidgetCurrencyDelta;
class WidgetEggInfo;

// Pending for as long as a patch is loaded. Grants for which the template has no widget are still granted.
class PopupCloudPatch : public PopupBase {
	COMPONENT(PopupCloudPatch, PopupBase)
	FIELDS(m_grids, m_widgets_animal_info, m_widgets_candy_info, m_widgets_currency_delta, m_widgets_egg_info,
	       m_display_non_currency, m_label_message)
	ACTIONS(on_claim_click)

	static constexpr float FLYOFF_STAGGER = 0.25f; // seconds between the fly-offs of two currencies

	static bool IsPending();
	static bool show_if_pending(UISource source);

	void show(const Arguments& arguments) override;
	UISource UISourceDismiss() const override { return UISource::PopupCloudPatchButtonDismiss; }
	bool IsDisssButtonRequired() const override { return false; }
	bool navigate_backwards() override; // claims too
	void on_claim_click();

protected:
	void on_show_start() override;

private:
	void populate_widgets();
	engine::Routine claim_routine(UISource source);

	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	List<engine::UILayoutContainer> m_grids; // the first holds the others
	List<WidgetAnimalInfo> m_widgets_animal_info;
	List<WidgetCandyInfo> m_widgets_candy_info;
	List<WidgetCurrencyDelta> m_widgets_currency_delta;
	List<WidgetEggInfo> m_widgets_egg_info;
	engine::Ref<engine::SceneObject> m_display_non_currency;
	Label m_label_message;

	bool m_is_claimed = false;
	engine::RoutineSlot m_coroutine_claim;
};

} // namespace game
