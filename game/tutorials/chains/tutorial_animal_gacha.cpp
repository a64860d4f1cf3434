/*
 * Leads the player from the gacha's toast to a free bronze spin in two steps. The first speaks
 * about the player's oldest animal while the toast is up, and the second switches the bronze offer
 * on the gacha screen to free and points at it. Each step registers the events that may start it
 * together with a condition function, so the same rule holds whichever event comes first.
 */
#include "game/tutorials/chains/tutorial_animal_gacha.h"

#include "engine/ui/label.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/gacha/ui/toast_animal_gacha.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/ui/products/widget_product_base.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static const TutorialSteps<TutorialAnimalGacha_00, TutorialAnimalGacha_01> s_steps;

static bool is_at_gacha() { return ScreenManager::is_active<ScreenAnimalGacha>(); }

// ---- The toast

static bool is_toast_due()
{
	return AnimalGachaManager::IsUnlocked() && !AssetBundleManager::IsWaitingForAssetBundle() &&
	       TutorialToast::is_toast_ready(ToastAnimalGacha::CLASS_NAME);
}

void TutorialAnimalGacha_00::register_step()
{
	// Returning here leaves both triggers unregistered, so a finished chain does not react to
	// toasts or heartbeats.
	if (TutorialManager::is_complete<Self, TutorialAnimalGacha_01>()) return;
	TutorialTrigger<Self>::on_class<ToastAnimalGacha, &is_toast_due>(ToastBase::on_toast_tweens_show_event);
	// The heartbeat covers a toast that was already up when the condition became true, for
	// instance because an asset bundle was still awaited when it appeared.
	TutorialTrigger<Self>::on<&is_toast_due>(TutorialManager::on_tutorial_heartbeat_event);
}

// The count comes from the statistics, so a spin made without the tutorial's help counts as well.
bool TutorialAnimalGacha_00::is_feature_used() { return Statistics::get_num_gacha_spins() >= 1; }
std::string_view TutorialAnimalGacha_00::ToastType() const { return ToastAnimalGacha::CLASS_NAME; }

void TutorialAnimalGacha_00::on_show_start()
{
	TutorialToast::on_show_start();
	// The toast leads to the gacha, so there is nothing to point out to a player who is already
	// there.
	if (is_at_gacha()) return dismiss(UISource::TutorialSkip);
	const Ptr<Animal> animal = AnimalManager::get_animal_oldest(/*is_on_disk=*/true);
	// The text needs an animal's name, so the step cannot be shown without an animal.
	if (!animal) return dismiss(UISource::NullReference);
	// The step's text has colour codes, so the label would also read those in a name that the player typed.
	UIHelper::set_loc(m_label_text_step, "TUTORIAL_GACHA_00",
	                  {engine::UILabel::without_codes(animal->DisplayName())});
}

void TutorialAnimalGacha_00::add_listeners()
{
	TutorialToast::add_listeners();
	dismiss_on(ScreenBase::on_screen_show_event);
}

// ---- The spin

// The free spin is kept for a time when it brings a new species.
static bool is_spin_due() { return is_at_gacha() && AnimalGachaManager::can_award_new(TierType::Bronze); }

void TutorialAnimalGacha_01::register_step()
{
	// The step can follow the toast step directly or start at a later visit to the screen. Both
	// ways need the gacha screen to be active, because the target is looked up there.
	TutorialTrigger<Self>::after<TutorialAnimalGacha_00, &is_spin_due>();
	TutorialTrigger<Self>::on_class<ScreenAnimalGacha, &is_spin_due>(ScreenBase::on_screen_show_event);
}

void TutorialAnimalGacha_01::on_show_start()
{
	TutorialInteraction::on_show_start();
	const engine::SceneObject* const offer = get_target_transform();
	// Without a target or its product widget the offer is left as it is.
	if (const auto widget = offer ? offer->get<WidgetProductBase>() : nullptr) widget->toggle_free(true);
}

engine::SceneObject* TutorialAnimalGacha_01::get_target_transform()
{
	const ScreenAnimalGacha* const screen = ScreenManager::get<ScreenAnimalGacha>();
	return screen ? screen->TransformWidgetProductAnimalGachaBronze() : nullptr;
}

void TutorialAnimalGacha_01::add_listeners()
{
	TutorialInteraction::add_listeners();
	// The purchase itself ends the step, so the offer stays pointed at until the spin is really
	// bought.
	dismiss_on(ProductAnimalGacha::on_product_animal_gacha_purchased_event);
}

} // namespace game
