/*
 * Shows the loaded patch and grants it when the player claims it or goes back. on_show_start fixes
 * the patch, fills the widgets from CloudPatchHandler's getters and hides what stays empty. The
 * claim routine grants first, then plays the currency fly-offs and dismisses the popup.
 * m_is_claimed outlives the routine, so a popup that is shown again afterwards closes itself.
 */
#include "game/cloud/ui/popup_cloud_patch.h"

#include "engine/ui/layout/layout_container.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/managers/popup_manager.h"

#include <algorithm>

namespace game {

bool PopupCloudPatch::IsPending() { return CloudPatchHandler::IsCloudDataAvailable(); }

bool PopupCloudPatch::show_if_pending(UISource source)
{
	if (!IsPending()) return false;
	PopupManager::show<PopupCloudPatch>({source});
	return true;
}

void PopupCloudPatch::show(const Arguments& arguments)
{
	// Reset here and not in on_show_start, which also runs when the popup reappears after being
	// covered and needs the flag from before.
	m_is_claimed = false;
	PopupBase::show(arguments);
}

void PopupCloudPatch::on_show_start()
{
	PopupBase::on_show_start();
	// Another popup covered this one during the fly-offs, which ended the claim routine.
	if (m_is_claimed) return dismiss(UISource::PopupCloudPatchButtonClaim);
	// Has to run before the getters are read, since it can turn animals into treats. A claimed
	// popup has returned above, otherwise it would keep and show the patch that was waiting.
	CloudPatchHandler::keep_until_granted();

	UIHelper::set_displayed(m_display_non_currency, !CloudPatchHandler::AnimalTypes().empty() ||
	                                                    !CloudPatchHandler::Candy().empty() ||
	                                                    !CloudPatchHandler::EggTypes().empty());
	populate_widgets();
	// Starts at 1 because the first grid holds the others. It relies on populate_widgets having
	// run, as a grid is shown only if one of its children is active.
	for (size_t i = 1; i < m_grids.size(); ++i) {
		const auto is_active = [](const auto& child) { return child->active_self(); };
		UIHelper::set_displayed(m_grids[i], std::ranges::any_of(m_grids[i]->object().children(), is_active));
	}
	UIHelper::set_value(m_label_message, CloudPatchHandler::MessageToUser());
	UIHelper::reposition(m_grids);
}

// Calls `populate` with each widget and the item at its position, and hides the widgets that are left over.
template<class Widgets, class Items, class Populate>
static void fill(const Widgets& widgets, const Items& items, Populate populate)
{
	auto item = items.begin();
	for (const auto& widget : widgets) {
		// Each widget is hidden first and left to its populate call to appear again. With three
		// widgets and two items the third stays hidden; with more items than widgets the rest are
		// not shown.
		widget->object().set_active(false);
		if (item != items.end()) populate(*widget, *item++);
	}
}

void PopupCloudPatch::populate_widgets()
{
	fill(m_widgets_animal_info, CloudPatchHandler::AnimalTypes(),
	     [](WidgetAnimalInfo& widget, AnimalType type) {
		     widget.populate(type);
		     widget.toggle_hidden(false); // also a species that the player has not met
		     widget.load_resources();
	     });
	fill(m_widgets_candy_info, CloudPatchHandler::Candy(),
	     [](WidgetCandyInfo& widget, const auto& candy) { widget.populate(candy.first, candy.second); });
	fill(m_widgets_currency_delta, CloudPatchHandler::CurrencyDelta(),
	     [](WidgetCurrencyDelta& widget, const CurrencyDelta& delta) { widget.populate(delta); });
	fill(m_widgets_egg_info, CloudPatchHandler::EggTypes(),
	     [](WidgetEggInfo& widget, const auto& eggs) { widget.populate(eggs.first); });
}

bool PopupCloudPatch::navigate_backwards()
{
	if (!PopupBase::navigate_backwards()) return false;
	on_claim_click();
	return true;
}

void PopupCloudPatch::on_claim_click()
{
	start_coroutine(claim_routine(UISource::PopupCloudPatchButtonClaim), m_coroutine_claim);
}

// After the back key the popup is already leaving and the routine ends at its wait, so the grant comes first.
engine::Routine PopupCloudPatch::claim_routine(UISource source)
{
	const ScopedLock lock = disable_input_scoped();
	m_is_claimed = true;
	// From here on the getters describe the waiting patch or none, so the rest of the routine
	// reads only the widgets.
	CloudPatchHandler::load();

	float delay = 0;
	float longest = 0;
	for (const auto& widget : m_widgets_currency_delta) {
		// The delay grows only after a widget that has fly-offs. If two widgets return 1 and 1.5
		// seconds, they are started with delays of 0 and 0.25, and the popup waits 1.5 seconds,
		// the longest and not the sum.
		const float seconds = widget->object().active_self() ? widget->show_flyoffs(delay) : 0;
		longest = std::max(longest, seconds);
		if (seconds > 0) delay += FLYOFF_STAGGER;
	}
	co_await engine::after(longest);
	dismiss(source);
}

} // namespace game
