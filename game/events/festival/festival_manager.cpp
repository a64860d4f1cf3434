// Which festival is current, and its state.
#include "game/events/festival/festival_manager.h"

#include "framework/net/downloads/download_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/festival_definition.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/rewards/reward_manager.h"
#include "game/save/saved.h"
#include "game/text/list_texts.h"
#include "game/text/string_cache.h"
#include "game/util/collection_helper.h"
#include "game/util/time_helper.h"

#include <cmath>

namespace game {

using engine::Date;
using hadrix::ABVariables;
using hadrix::DownloadManager;

static constexpr double DELAY_ADVANCE = 1; // seconds

static Saved<FestivalType> s_cached_festival_type{"FestivalManager::CachedFestivalType",
                                                  FestivalType::Invalid};
// The initial festival begins at once; a scheduled one may be announced days before.
static SavedDate s_cached_date_active{"FestivalManager::CachedDateActive", [](double ahead) {
	                                      return FestivalManager::IsInitialComplete() ? ahead
	                                                                                  : in_past(ahead);
                                      }};
static SavedDate s_cached_date_end{"FestivalManager::CachedDateEnd", s_cached_date_active};
static Date s_date_advanced_from; // the planned end of the festival that this session ended last
static Saved<bool> s_is_initial_complete{"FestivalManager::IsInitialComplete"};

FestivalManager::Dates FestivalManager::s_dates;

void FestivalManager::setup()
{
	AssetBundleManager::s_users[AssetBundleManager::Festivals] = {&IsWaitingForAssetBundle,
	                                                              &check_asset_bundles};
	add_listeners();
	set_definition();
}

void FestivalManager::refresh()
{
	check_asset_bundles();
	count_num_rewards_ready();
	set_meta_objective_in_progress();
	update_state();
}

void FestivalManager::add_listeners()
{
	stop_listening();
	listen<&on_asset_bundles_changed_listener>(DownloadManager::on_bundle_deleted_event);
	listen<&on_asset_bundles_changed_listener>(DownloadManager::on_bundle_download_succeeded_event);
	listen<&on_asset_bundles_changed_listener>(DownloadManager::on_bundle_unloaded_event);
	listen<&on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&refresh>(Main::on_main_unpause_event);
	listen<&on_currency_festival_changed_listener>(Currency::on_currency_festival_changed_event);
	listen<&on_reward_claimed_listener>(RewardBase::on_reward_claimed_event);
	add_currency_listeners();
}

// ---- Queries

FeatureState FestivalManager::FeatureState()
{
	return s_definition && !s_is_waiting_for_asset_bundle && IsUnlocked() ? s_feature_state
	                                                                      : FeatureState::Invalid;
}

bool FestivalManager::IsUnlocked() { return PlayerManager::Level() >= PlayerLevelRequirement(); }
int32_t FestivalManager::PlayerLevelRequirement()
{
	return ABVariables::FESTIVAL_PLAYER_LEVEL_REQUIREMENT.Value();
}

double FestivalManager::SecondsRemaining()
{
	const Date date = s_feature_state == FeatureState::Preview      ? s_dates.active
	                  : s_feature_state == FeatureState::Active     ? s_dates.concluding
	                  : s_feature_state == FeatureState::Concluding ? s_dates.end
	                                                                : Date();
	return date < Main::Date() ? TimeHelper::SECONDS_IN_YEAR : (date - Main::Date()).total_seconds();
}

double FestivalManager::SecondsCountdown()
{
	const double seconds = SecondsRemaining();
	return FeatureState() == FeatureState::Invalid || seconds == TimeHelper::SECONDS_IN_YEAR ? 0 : seconds;
}

double FestivalManager::get_seconds_until_state(game::FeatureState state)
{
	const Date date = state == FeatureState::Preview      ? s_dates.preview
	                  : state == FeatureState::Active     ? s_dates.active
	                  : state == FeatureState::Concluding ? s_dates.concluding
	                  : state == FeatureState::Invalid    ? s_dates.end
	                                                      : Date();
	return std::abs((date - Main::Date()).total_seconds());
}

FestivalType FestivalManager::ActiveFestivalType()
{
	return s_definition ? s_definition->FestivalType() : FestivalType::Invalid;
}

AnimalType FestivalManager::ActiveAnimalType()
{
	return s_definition ? s_definition->AnimalType() : AnimalType::Invalid;
}

Ptr<PerkDefinition> FestivalManager::ActivePerk() { return s_definition ? s_definition->Perk() : nullptr; }

std::string FestivalManager::get_loc_key(LocKeyType type)
{
	if (std::string key = s_definition ? s_definition->get_loc_key(type) : ""; !key.empty()) return key;
	if (type == LocKeyType::CurrencyType) return "DISPLAY_NAME_CURRENCY_FESTIVAL_00";
	return type == LocKeyType::Title ? "TITLE_FESTIVALS" : "";
}

Ptr<DecorationDefinition> FestivalManager::get_definition(DecorationType type)
{
	return s_definition ? s_definition->get_definition(type) : nullptr;
}

std::string FestivalManager::get_sprite_name(DecorationType type)
{
	const Ptr<DecorationDefinition> decoration = get_definition(type);
	return decoration ? decoration->SpriteName() : "";
}

bool FestivalManager::IsInitialComplete() { return s_is_initial_complete; }
void FestivalManager::set_IsInitialComplete(bool is_complete) { s_is_initial_complete = is_complete; }
FestivalType FestivalManager::CachedFestivalType() { return s_cached_festival_type; }
Date FestivalManager::CachedDateActive() { return s_cached_date_active; }
Date FestivalManager::CachedDateEnd() { return s_cached_date_end; }

// ---- Choosing the festival

void FestivalManager::set_definition()
{
	// Set first, because clear_data() completes the festival of this type.
	s_festival_type_initial =
	    EnumHelper::parse_enum<FestivalType>(ABVariables::FESTIVAL_INITIAL_FESTIVAL_TYPE.Value());
	if (CachedDateEnd() > Main::BASE_DATE && CachedDateEnd() < Main::Date()) clear_data();
	if (!IsInitialComplete()) set_definition_initial();
	if (s_definition) return;

	for (const std::string& entry : StringHelper::split_list(ABVariables::FESTIVAL_SCHEDULE.Value())) {
		const std::vector<std::string> fields = StringHelper::split_list_entry(entry);
		if (fields.empty()) continue;
		const FestivalType type = EnumHelper::parse_enum<FestivalType>(fields.front());
		if (type == FestivalType::Invalid) continue;
		set_definition(type, TimeHelper::get_date(fields.back()));
		if (s_definition) return set_IsInitialComplete(true);
	}
}

void FestivalManager::set_definition_initial()
{
	if (s_festival_type_initial == FestivalType::Invalid) return;
	set_definition(s_festival_type_initial, CachedDateActive().is_none() ? Main::Date() : CachedDateActive());
}

void FestivalManager::set_definition(FestivalType type, Date date_active)
{
	clear_definition();
	if (type == FestivalType::Invalid) return;
	const Ptr<FestivalDefinition> definition =
	    CollectionHelper::find(get_definitions(), [=](const Ptr<FestivalDefinition>& each) {
		    return each && each->FestivalType() == type;
	    });
	const std::optional<Dates> dates = definition ? get_dates(*definition, date_active) : std::nullopt;
	if (!dates || dates->end < Main::Date()) return;

	s_definition = definition;
	s_dates = *dates;
	setup_meta_objectives();
	count_num_rewards_ready();
	if (Main::Date() > dates->concluding && s_num_rewards_ready <= 0) s_dates.end = dates->concluding;
	cache_festival(type, *dates);
	s_time_active = (date_active - Main::BASE_DATE).total_seconds();
	StringCache::cache_festival(type, get_loc_key(LocKeyType::CurrencyType), get_loc_key(LocKeyType::Title));
}

std::optional<FestivalManager::Dates> FestivalManager::get_dates(const FestivalDefinition& definition,
                                                                 Date date_active)
{
	if (date_active < Main::BASE_DATE) return std::nullopt;
	const Date concluding = date_active.add_seconds(definition.Duration());
	return Dates{.preview =
	                 date_active.add_seconds(-std::floor(ABVariables::FESTIVAL_SECONDS_PREVIEW.Value())),
	             .active = date_active,
	             .concluding = concluding,
	             .end = concluding.add_seconds(std::floor(ABVariables::FESTIVAL_SECONDS_CONCLUDING.Value()))};
}

// Records which festival the save belongs to. The saved festival keeps its progress when the schedule moves
// it. Another type that takes over its date keeps the balance, but has its own steps to claim.
void FestivalManager::cache_festival(FestivalType type, const Dates& dates)
{
	if (type != CachedFestivalType()) {
		if (dates.active == CachedDateActive())
			SaveSystem::delete_matching_keys(FestivalDefinition::get_save_key_prefix(CachedFestivalType()));
		else
			clear_data();
	}
	s_cached_date_active = dates.active;
	s_cached_date_end = dates.end;
	s_cached_festival_type = type;
}

void FestivalManager::clear_definition()
{
	s_definition.reset();
	s_dates = {};
	s_feature_state = FeatureState::Invalid;
	s_meta_objectives.clear();
}

void FestivalManager::clear_data()
{
	const FestivalType type = CachedFestivalType();
	if (type == FestivalType::Invalid) return;
	SaveSystem::delete_matching_keys(FestivalDefinition::get_save_key_prefix(type));
	CurrencyManager::remove_all(CurrencyType::Festival, CurrencySource::Festival);
	s_feature_state = s_feature_state_previous = FeatureState::Invalid;
	if (IsUnlocked() && type == s_festival_type_initial) set_IsInitialComplete(true);
	s_cached_date_active = Date();
	s_cached_date_end = Date();
	s_cached_festival_type = FestivalType::Invalid;
}

// ---- State

// Animals cache their income, so they are marked for recalculation when a perk starts or stops to apply. They
// cannot rely on the state-changed event, which the end of a festival does not raise.
static void update_applied_perk()
{
	static Ptr<PerkDefinition> s_applied;
	const Ptr<PerkDefinition> perk = FestivalManager::IsActive() ? FestivalManager::ActivePerk() : nullptr;
	if (perk == std::exchange(s_applied, perk)) return;
	for (const Ptr<Animal>& animal : AnimalManager::get_animals())
		if (animal) animal->set_dirty();
	FestivalManager::on_perk_changed_event();
}

void FestivalManager::update_state()
{
	const Date now = Main::Date();
	if (!s_definition || now < s_dates.preview)
		s_feature_state = FeatureState::Invalid;
	else if (now < s_dates.active)
		s_feature_state = FeatureState::Preview;
	else if (now < s_dates.concluding)
		s_feature_state = FeatureState::Active;
	else if (now < s_dates.end && s_num_rewards_ready >= 1)
		s_feature_state = FeatureState::Concluding;
	else
		wait_to_advance_festival();

	if (s_feature_state != FeatureState::Invalid) wait_to_update_state(SecondsRemaining());
	update_applied_perk();
	if (FeatureState() == s_feature_state_previous) return;
	s_feature_state_previous = FeatureState();
	on_festival_state_changed_event();
}

// Whether the current festival has already ended, early because nothing was left to claim. The schedule names
// it until its planned end, so advancing before then would only choose and end it again. If the clock is put
// back to before `concluding`, the end of the active days, the festival has not ended after all.
static bool has_ended_early(FeatureState state, Date concluding)
{
	const Date end = FestivalManager::CachedDateEnd();
	return state == FeatureState::Invalid && end == s_date_advanced_from && Main::Date() >= concluding &&
	       Main::Date() <= end;
}

void FestivalManager::advance_festival()
{
	if (has_ended_early(s_feature_state, s_dates.concluding)) return wait_to_advance_festival();
	s_date_advanced_from = CachedDateEnd();
	clear_data();
	clear_definition();
	set_definition();
	refresh();
	on_festival_ended_event();
}

void FestivalManager::wait_to_update_state(double seconds)
{
	wait_to_call(&update_state, s_wait_to_update_state, seconds);
}

void FestivalManager::wait_to_advance_festival()
{
	wait_to_call(&advance_festival, s_wait_to_advance_festival, DELAY_ADVANCE);
}

// ---- Content bundles

void FestivalManager::check_asset_bundles()
{
	s_is_waiting_for_asset_bundle = false;
	if (!s_definition || !IsUnlocked()) return;

	const auto require = [](const AssetBundleManager::Types& types) {
		if (types.empty() || AssetBundleManager::is_available_on_disk(types)) return;
		AssetBundleManager::set_player_level_requirement(types, 0);
		s_is_waiting_for_asset_bundle = true;
	};
	const auto require_content_of = [&](const auto& rewards) {
		AssetBundleManager::Types types = RewardManager::get_asset_bundle_types(rewards);
		std::erase(types, AssetBundleType::Invalid); // stands for rewards that need no bundle
		require(types);
	};
	require({s_definition->AssetBundleType()});
	for (const Ptr<MetaObjective>& track : s_meta_objectives) {
		if (!track) continue;
		require_content_of(track->Rewards());
		for (const MetaObjective::Objective& objective : track->Objectives())
			if (objective) require_content_of(objective->Rewards());
	}
}

void FestivalManager::on_asset_bundles_changed_listener()
{
	check_asset_bundles();
	update_state();
}

} // namespace game
