// The store of eggs and egg boxes, their incubation and the videos that shorten it.
#include "game/animals/eggs/egg_manager.h"

#include "engine/content/texts.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/animal.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/rarity.h"
#include "game/fx/sound/sound_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/rewards/reward_base.h"
#include "game/save/save_slots.h"
#include "game/text/string_cache.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_helper.h"

namespace game {

using hadrix::ABVariables;

AnimalType EggManager::DebugAnimalType = AnimalType::Invalid;
Rarity EggManager::DebugRarity = Rarity::Invalid;

static SaveSlots<Egg> s_eggs{"EggManager::NumHexValuesEgg"};
static SaveSlots<EggBox> s_egg_boxes{"EggManager::NumHexValuesEggBox"};
static Saved<int32_t> s_num_videos_watched{"EggManager::NumVideosWatched", 0, {.min = 0}};
static SavedTime s_time_video_reset{"EggManager::TimeVideoReset", by_next_reset};
static engine::RoutineSlot s_wait_for_egg_ready_to_hatch;
// Weak, so that waiting does not keep a removed egg alive.
static std::weak_ptr<Egg> s_egg_awaited; // the incubating egg that will be ready next
static engine::RoutineSlot s_wait_to_destroy_eggs;
static engine::RoutineSlot s_wait_to_destroy_egg_boxes;

// Loads the saved eggs and boxes last, with the listeners already in place. refresh() works on the
// loaded eggs, so it has to come after this.
void EggManager::setup()
{
	AssetBundleManager::s_users[AssetBundleManager::Eggs] = {&IsWaitingForAssetBundle, &check_asset_bundles};
	add_listeners();
	setup_hatching();
	setup_meta_objective();
	setup_egg_boxes();
}

// Also runs on each lineage change, so the steps have to bear repeating: enqueue_eggs() skips eggs
// already given away, and the wait is restarted instead of doubled.
void EggManager::refresh()
{
	check_asset_bundles();
	enqueue_eggs();
	refresh_time_video_reset();
	set_active_objective();
	wait_for_egg_ready_to_hatch();
}

// A save must never hold an egg beside the animal that hatched from it, or a box beside its egg.
static void on_save_started_listener()
{
	// destroy() only schedules the removal, so a save may start before it was done; finishing it
	// here closes that gap.
	s_eggs.destroy_pending();
	s_egg_boxes.destroy_pending();
}

void EggManager::add_listeners()
{
	stop_listening();
	listen<&on_animal_feed_listener>(Animal::on_animal_feed_event);
	listen<&on_candy_sold_listener>(CandyManager::on_candy_sold_event);
	listen<&check_asset_bundles>(hadrix::DownloadManager::on_bundle_deleted_event);
	listen<&check_asset_bundles>(hadrix::DownloadManager::on_bundle_download_succeeded_event);
	listen<&check_asset_bundles>(hadrix::DownloadManager::on_bundle_unloaded_event);
	// Acceleration and a new incubation can both change which egg is ready first, so the wait is
	// worked out anew.
	listen<&wait_for_egg_ready_to_hatch>(Egg::on_egg_accelerated_event);
	listen<&on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&wait_for_egg_ready_to_hatch>(Egg::on_egg_incubation_event);
	listen<&skip_objective>(HabitatManager::on_habitat_acquired_event);
	listen<&refresh>(LineageManager::on_lineage_changed_event);
	listen<&on_reward_claimed_listener>(RewardBase::on_reward_claimed_event);
	listen<&on_save_started_listener>(SaveSystem::on_save_system_write_started_event);
}

void EggManager::on_egg_hatched_listener(const Ptr<Egg>& egg, const Ptr<Animal>&, bool)
{
	destroy(egg);
	evaluate_hybrid_requirements();
}

void EggManager::setup_egg_boxes()
{
	// An egg counts by its type and not by its place on the board, since enqueue_eggs() deals with
	// the ones off it. A box counts only while it is on the board.
	s_eggs.load([](const std::string& hex) { return Egg::create(hex); },
	            [](const Egg& egg) { return egg.EggType() != EggType::Invalid; });
	s_egg_boxes.load([](const std::string& hex) { return EggBox::create(hex); },
	                 [](const EggBox& box) { return box.IsOnBoard(); });
}

// An egg that the full queue refuses stays in its slot until the next refresh.
void EggManager::enqueue_eggs()
{
	// get_eggs() returns a copy of the list, so destroy() inside the loop cannot disturb it.
	for (const Ptr<Egg>& egg : get_eggs()) {
		// An egg marked for removal was handed to the queue or hatched before; taking it again
		// would double it.
		if (!egg || egg->IsOnBoard() || !s_eggs.is_alive(egg)) continue;
		// The queue gets the definition and not the egg, which is given up only once the queue has
		// accepted.
		if (QueueManager::enqueue(get_definition(egg), EggSource::Enqueue)) destroy(egg);
	}
}

bool EggManager::IsUnlocked() { return PlayerManager::Level() >= PlayerLevelRequirement(); }
int32_t EggManager::PlayerLevelRequirement() { return ABVariables::EGG_PLAYER_LEVEL_REQUIREMENT.Value(); }

// ---- Definitions

const std::vector<Ptr<EggDefinition>>& EggManager::get_definitions()
{
	// Static because a reference is returned; before the data is there, lookups find nothing
	// instead of failing.
	static const std::vector<Ptr<EggDefinition>> NONE;
	return Data() ? Data()->m_definitions : NONE;
}

Ptr<EggDefinition> EggManager::get_definition(EggType type, AnimalCategory category)
{
	if (type == EggType::Invalid) return nullptr;
	return CollectionHelper::find(get_definitions(), [=](const Ptr<EggDefinition>& definition) {
		// Invalid matches a definition of any category, but a real category does not match a
		// definition whose own is Invalid.
		return definition->EggType() == type &&
		       (category == AnimalCategory::Invalid || definition->AnimalCategory() == category);
	});
}

Ptr<EggDefinition> EggManager::get_definition(const Ptr<Egg>& egg)
{
	return egg ? get_definition(egg->EggType(), AnimalCategory::Invalid) : nullptr;
}

Ptr<EggDefinition> EggManager::get_definition(EggSource source)
{
	if (source == EggSource::Random) return get_definition_random(AnimalCategory::Invalid);
	// Null while the hybrid is locked or not ready, and for sources other than these two;
	// create_egg() and create_egg_box() then create nothing.
	if (source == EggSource::Hybrid && IsHybridUnlocked() && IsHybridReady()) return get_definition_hybrid();
	return nullptr;
}

Ptr<EggDefinition> EggManager::get_definition_hybrid()
{
	return get_definition(EggType::Hybrid, AnimalCategory::Invalid);
}

std::string EggManager::get_display_name(EggType type, AnimalCategory category)
{
	if (const Ptr<EggDefinition> definition = get_definition(type, category))
		return definition->DisplayName();
	return StringCache::ERROR_TODO_PREFIX + std::string(EnumHelper::get_string(type)) +
	       std::string(EnumHelper::get_string(category));
}

std::string EggManager::get_sprite_name(EggType type, AnimalCategory category)
{
	const Ptr<EggDefinition> definition = get_definition(type, category);
	return definition ? definition->SpriteName() : "";
}

// ---- Creating and destroying

Ptr<Egg> EggManager::create_egg(const Ptr<EggDefinition>& definition, EggSource source)
{
	if (!definition) return nullptr;
	return s_eggs.create([&](const std::string& hex) { return Egg::create(definition, hex, source); });
}

Ptr<Egg> EggManager::create_egg(EggType type, EggSource source)
{
	return create_egg(get_definition(type, AnimalCategory::Invalid), source);
}

Ptr<Egg> EggManager::create_egg(const Ptr<EggBox>& box)
{
	if (!box) return nullptr;
	return box->Definition() ? create_egg(box->Definition(), box->EggSource())
	                         : create_egg_random(box->EggSource());
}

Ptr<Egg> EggManager::create_egg_random(EggSource source)
{
	return create_egg(get_definition_random(AnimalCategory::Invalid), source);
}

Ptr<EggBox> EggManager::create_egg_box(const Ptr<EggDefinition>& definition, EggSource source)
{
	if (!definition) return nullptr;
	// Spends the readiness: until it is set again, get_definition(EggSource::Hybrid) returns null.
	if (source == EggSource::Hybrid && definition->IsHybrid()) set_IsHybridReady(false);
	return s_egg_boxes.create(
	    [&](const std::string& hex) { return EggBox::create(definition, hex, source); });
}

Ptr<EggBox> EggManager::create_egg_box(EggSource source)
{
	return create_egg_box(get_definition_random(AnimalCategory::Invalid), source);
}

static void destroy_pending_eggs()
{
	s_eggs.destroy_pending();
	// The removed egg may have been the next to hatch, so another has to be awaited.
	EggManager::wait_for_egg_ready_to_hatch();
}

void EggManager::destroy(const Ptr<Egg>& egg)
{
	// Removal is put off, so the egg can still turn up in get_eggs() for a while; is_alive() of
	// the store tells it apart.
	if (s_eggs.destroy(egg)) wait_to_call(&destroy_pending_eggs, s_wait_to_destroy_eggs);
}

void EggManager::destroy(const Ptr<EggBox>& box)
{
	if (s_egg_boxes.destroy(box))
		wait_to_call([] { s_egg_boxes.destroy_pending(); }, s_wait_to_destroy_egg_boxes);
}

// ---- Lookups

int32_t EggManager::NumEggs()
{
	return int32_t(std::ranges::count_if(s_eggs.items(), [](const Ptr<Egg>& egg) { return bool(egg); }));
}

int32_t EggManager::NumHexValuesEgg() { return s_eggs.count(); }
int32_t EggManager::NumHexValuesEggBox() { return s_egg_boxes.count(); }
std::vector<Ptr<Egg>> EggManager::get_eggs() { return s_eggs.items(); }

Ptr<Egg> EggManager::get_egg(const std::string& hex)
{
	return s_eggs.find([&](const Egg& egg) { return egg.Hex() == hex; });
}

Ptr<Egg> EggManager::get_egg_at_socket(int32_t index)
{
	return s_eggs.find([=](const Egg& egg) { return egg.SocketIndex() == index; });
}

Ptr<EggBox> EggManager::get_egg_box_at_socket(int32_t index)
{
	return s_egg_boxes.find([=](const EggBox& box) { return box.SocketIndex() == index; });
}

// ---- Incubation

Ptr<Egg> EggManager::get_egg_next_to_hatch()
{
	Ptr<Egg> soonest;
	for (const Ptr<Egg>& egg : s_eggs.items()) {
		if (!egg) continue;
		// The first ready egg wins at once, without comparing the rest.
		if (egg->IsReadyToHatch()) return egg;
		// Equal times keep the earlier entry: of 300, 120 and 120 seconds the second is chosen.
		if (!soonest || egg->SecondsRemaining() < soonest->SecondsRemaining()) soonest = egg;
	}
	return soonest;
}

Ptr<Egg> EggManager::get_egg_incubating()
{
	// Not necessarily the one that will be ready first; get_egg_next_to_hatch() finds that.
	return s_eggs.find([](const Egg& egg) { return egg.IsIncubating(); });
}

// An egg that never incubated is ready although its SecondsRemaining is the whole duration, so readiness
// decides.
void EggManager::wait_for_egg_ready_to_hatch()
{
	// Leaves one timer at most, however often the events call this.
	stop_coroutine(s_wait_for_egg_ready_to_hatch);
	const Ptr<Egg> egg = get_egg_next_to_hatch();
	// Clears the awaited egg and tells whether it is the one found now. With no egg at all both
	// are null and compare equal, but the next line returns before that matters.
	const bool was_awaited = std::exchange(s_egg_awaited, {}).lock() == egg;
	if (!egg) return;
	if (egg->IsReadyToHatch()) {
		// The sound belongs to an egg whose wait was seen here. A second call with the same ready
		// egg finds s_egg_awaited empty, so it stays silent but fires the event again.
		if (was_awaited) SoundManager::play_sound(SoundType::UIEggReadyToHatch);
		on_egg_ready_to_hatch_event(egg);
	} else {
		s_egg_awaited = egg;
		// Comes back to this method when the time is up; if the egg was not ready by then, it
		// would wait for the rest.
		wait_to_call(&wait_for_egg_ready_to_hatch, s_wait_for_egg_ready_to_hatch, egg->SecondsRemaining());
	}
}

// ---- Videos

bool EggManager::IsIncentUnlocked() { return PlayerManager::Level() >= PlayerLevelRequirementVideo(); }
int32_t EggManager::PlayerLevelRequirementVideo()
{
	return ABVariables::EGG_VIDEO_PLAYER_LEVEL_REQUIREMENT.Value();
}
int32_t EggManager::NumVideosWatched() { return s_num_videos_watched; }
void EggManager::set_NumVideosWatched(int32_t count) { s_num_videos_watched = count; }
double EggManager::TimeVideoReset() { return s_time_video_reset; }
void EggManager::set_TimeVideoReset(double time) { s_time_video_reset = time; }

void EggManager::refresh_time_video_reset()
{
	// Checked by refresh() and before each video check, so a game left running past the reset time
	// still clears the count.
	if (Main::CurrentTime() <= TimeVideoReset()) return;
	set_NumVideosWatched(0);
	set_TimeVideoReset(Main::Midnight());
}

bool EggManager::IsIncentAvailable()
{
	std::string message;
	return is_incent_available(message);
}

bool EggManager::is_incent_available(std::string& message)
{
	message.clear();
	// Has to precede the limit check, or a count from before the reset would refuse the video.
	refresh_time_video_reset();
	if (!IsIncentUnlocked()) {
		message = StringHelper::get_error_locked(PlayerLevelRequirementVideo());
		return false;
	}
	// With a limit of 5 the fifth video is still allowed, at a count of 4, and the sixth refused.
	if (NumVideosWatched() >= ABVariables::EGG_VIDEO_ACCELERATION_LIMIT_GLOBAL.Value()) {
		message = engine::Texts::get("ERROR_EGG_VIDEO_LIMIT_GLOBAL");
		return false;
	}
	return IncentivizeManager::is_available(IncentType::VideoEggAccelerate, message);
}

} // namespace game
