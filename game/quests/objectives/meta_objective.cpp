/*
 * Tracks a set of objectives against wallet balances and pays each one's reward and a final one.
 * Assigning a definition supplies the objectives; cache_save_keys must then run before any claim
 * can succeed, since an empty key refuses it. Keys and bundles are kept in lists parallel to the
 * objectives, and index_of links an objective to its slot in both. Bundles are built together on
 * first use and kept until redrawn, so the reward shown is also the one paid.
 */
#include "game/quests/objectives/meta_objective.h"

#include "game/app/main.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/reward_pool.h"
#include "game/util/collection_helper.h"

namespace game {

MetaObjective::MetaObjective(Ptr<MetaObjectiveDefinition> definition)
{
	MetaObjective::assign_definition(std::move(definition));
}

void MetaObjective::assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex)
{
	// The cast has to come before the move below, which empties the pointer. A definition of
	// another type leaves null here, and the getters fall back to their defaults.
	m_definition = std::dynamic_pointer_cast<MetaObjectiveDefinition>(definition);
	SaveObjectBase::assign_definition(std::move(definition), hex);
}

void MetaObjective::cache_save_keys(const std::string& crumb)
{
	SaveObjectBase::cache_save_keys(crumb);
	if (!m_definition) return;
	// With the crumb "A_" and the id "t1" the key is "A_IsClaimedt1". The track and its objectives
	// share this prefix, so their ids must differ from each other or they would share a flag.
	const std::string prefix = crumb + "IsClaimed";
	m_save_key_is_reward_claimed = prefix + m_definition->UniqueID();
	m_save_keys_is_reward_claimed.clear();
	// A null objective still gets an entry, an empty key, to keep the positions equal to those in
	// Objectives().
	for (const Objective& objective : Objectives())
		m_save_keys_is_reward_claimed.push_back(objective ? prefix + objective->UniqueID() : "");
}

void MetaObjective::destroy()
{
	SaveObjectBase::destroy();
	m_definition.reset();
	m_save_key_is_reward_claimed.clear();
	m_save_keys_is_reward_claimed.clear();
}

CurrencyType MetaObjective::CurrencyType() const
{
	return m_definition ? m_definition->CurrencyType() : CurrencyType::Invalid;
}
RewardSource MetaObjective::RewardSource() const
{
	return m_definition ? m_definition->RewardSource() : RewardSource::Invalid;
}

const std::vector<MetaObjective::Objective>& MetaObjective::Objectives() const
{
	// Static, because the method returns a reference that must outlive the call.
	static const std::vector<Objective> NONE;
	return m_definition ? m_definition->Objectives() : NONE;
}

int32_t MetaObjective::index_of(const Objective& objective) const
{
	// Null is turned away first, as it could otherwise match a null slot in the list.
	return objective ? CollectionHelper::index_of(Objectives(), objective) : -1;
}

// ---- Unlocking

double MetaObjective::TimeAvailable() const { return FestivalManager::TimeActive() + Delay(); }
double MetaObjective::SecondsRemaining() const
{
	return std::max(0.0, TimeAvailable() - Main::CurrentTime());
}

bool MetaObjective::IsUnlocked() const
{
	// Worked out anew at each call, so a balance that drops below the prerequisite locks the track
	// again.
	return SecondsRemaining() <= 0 && CurrencyManager::get_amount(CurrencyType()) >= Prerequisite();
}

// ---- Progress

double MetaObjective::get_progress(const Objective& objective) const
{
	// The index test comes first: it also rules out null before the objective is read. The result
	// -1 stays distinct from a real progress of 0.
	if (index_of(objective) < 0 || objective->CurrencyType() == CurrencyType::Invalid) return -1;
	return std::min(CurrencyManager::get_amount(objective->CurrencyType()), objective->Goal());
}

double MetaObjective::get_progress_preview(const Objective& objective, double delta) const
{
	const double progress = get_progress(objective);
	// Without this test a delta of 5 would turn the -1 into 4, which looks like real progress.
	return progress < 0 ? -1 : progress + delta;
}

float MetaObjective::get_progress_percent_preview(const Objective& objective, double delta) const
{
	if (index_of(objective) < 0 || objective->CurrencyType() == CurrencyType::Invalid ||
	    objective->Goal() <= 0)
		return -1;
	// With prerequisite 100, goal 300, balance 150 and delta 50, this earns 100 of 200, or 0.5. A
	// balance below the prerequisite gives a negative share, which is clamped to 0.
	const double earned =
	    CurrencyManager::get_amount(objective->CurrencyType()) + delta - objective->Prerequisite();
	return std::clamp(float(earned / (objective->Goal() - objective->Prerequisite())), 0.0f, 1.0f);
}

int32_t MetaObjective::get_progress() const
{
	// Keeps a finished track full even if the balance falls later.
	if (IsRewardClaimed()) return NumObjectives();
	return int32_t(std::ranges::count_if(
	    Objectives(), [&](const Objective& objective) { return get_progress_percent(objective) >= 1; }));
}

float MetaObjective::get_progress_percent() const
{
	if (IsRewardClaimed()) return 1;
	// With 2 of 5 objectives reached this is 0.4. A track without objectives stays at 0, so its
	// final reward does not become ready.
	return NumObjectives() > 0 ? float(get_progress()) / float(NumObjectives()) : 0;
}

// ---- Rewards

// An objective whose pool lists nothing pays a random reward of the pool's tier.
Ptr<RewardBundle> MetaObjective::create_rewards(const Objective& objective) const
{
	const Ptr<RewardPool> pool = objective ? objective->Rewards() : nullptr;
	if (!pool) return nullptr;
	if (pool->NumDefinitions() > 0) return RewardManager::create_rewards(pool);
	return RewardManager::create_rewards_random(pool->TierType(), RewardSource());
}

void MetaObjective::build_reward_bundles()
{
	// Both members are tested because the final reward may be null while the objectives' bundles
	// exist. Building again would replace bundles already shown, including random ones.
	if (!m_definition || m_reward_bundle || !m_reward_bundles.empty()) return;
	m_reward_bundle = RewardManager::create_rewards(m_definition->Rewards());
	// Null bundles are stored too, so that each index still belongs to its objective.
	for (const Objective& objective : Objectives()) m_reward_bundles.push_back(create_rewards(objective));
}

void MetaObjective::redraw_rewards()
{
	m_reward_bundle.reset();
	m_reward_bundles.clear();
}

// The reference is to the member itself: after redraw_rewards it reads null until the bundles are
// built again.
const Ptr<RewardBundle>& MetaObjective::Rewards()
{
	build_reward_bundles();
	return m_reward_bundle;
}

Ptr<RewardBundle> MetaObjective::get_rewards(const Objective& objective)
{
	build_reward_bundles();
	return hadrix::ListExtensions::value_or_default(m_reward_bundles, index_of(objective));
}

Ptr<RewardEgg> MetaObjective::get_reward(EggType egg_type)
{
	return Rewards() ? Rewards()->get_reward(egg_type) : nullptr;
}

bool MetaObjective::is_reward_ready(const Objective& objective) const
{
	// An objective of another track has an empty key and so counts as unclaimed, but its progress
	// of -1 keeps it from being ready.
	return !is_reward_claimed(objective) && get_progress_percent(objective) >= 1;
}

int32_t MetaObjective::get_num_rewards_ready() const
{
	const auto is_ready = [&](const Objective& objective) { return is_reward_ready(objective); };
	// A ready final reward and two ready objectives give 3. Objectives left unclaimed still count
	// after the final reward is claimed.
	return int32_t(IsRewardReady()) + int32_t(std::ranges::count_if(Objectives(), is_ready));
}

// ---- Claiming

bool MetaObjective::is_claimed(const std::string& save_key)
{
	return !save_key.empty() && Saved<bool>(save_key);
}

void MetaObjective::set_claimed(const std::string& save_key, bool is_claimed)
{
	if (!save_key.empty()) Saved<bool>{save_key} = is_claimed;
}

std::string MetaObjective::get_save_key_is_reward_claimed(const Objective& objective) const
{
	return hadrix::ListExtensions::value_or_default(m_save_keys_is_reward_claimed, index_of(objective));
}

bool MetaObjective::is_reward_claimed(const Objective& objective) const
{
	return is_claimed(get_save_key_is_reward_claimed(objective));
}

bool MetaObjective::is_every_sub_reward_claimed() const
{
	// True for a track without objectives, as there is no key to fail the test.
	return std::ranges::all_of(m_save_keys_is_reward_claimed, &is_claimed);
}

// The listeners of a reward's events count what is still to be claimed, so the flag is set before they run.
bool MetaObjective::claim(Ptr<RewardBundle> bundle, std::string save_key)
{
	// Bundle and key are held by value, so they stay valid if a listener redraws the rewards or
	// rebuilds the keys during the claim.
	if (!bundle || save_key.empty() || is_claimed(save_key)) return false;
	set_claimed(save_key, true);
	if (bundle->claim()) return true;
	// A failed claim takes the flag back, so the reward can be tried again.
	set_claimed(save_key, false);
	return false;
}

bool MetaObjective::claim_reward() { return m_definition && claim(Rewards(), m_save_key_is_reward_claimed); }

bool MetaObjective::claim_reward(std::string& message)
{
	message.clear();
	return claim_reward();
}

bool MetaObjective::claim_reward(const Objective& objective)
{
	return is_reward_ready(objective) &&
	       claim(get_rewards(objective), get_save_key_is_reward_claimed(objective));
}

bool MetaObjective::claim_reward(const Objective& objective, std::string& message)
{
	message.clear();
	return claim_reward(objective);
}

// A bundle can be claimed only once, so a spent one is replaced.
void MetaObjective::reset_reward(const Objective& objective)
{
	set_claimed(get_save_key_is_reward_claimed(objective), false);
	// A bundle not yet claimed is kept, so the same reward is on offer again. A non-null bundle
	// also means that the objective was found, so the index below is not -1.
	if (const Ptr<RewardBundle> bundle = get_rewards(objective); bundle && bundle->IsClaimed())
		m_reward_bundles[size_t(index_of(objective))] = create_rewards(objective);
}

void MetaObjective::skip(const Objective& objective)
{
	if (index_of(objective) < 0) return;
	// With goal 300 and balance 120, 180 is added. A balance already at the goal adds nothing, yet
	// the reward is still marked as claimed.
	const double missing = objective->Goal() - get_progress(objective);
	if (missing > 0)
		CurrencyManager::add_amount(objective->CurrencyType(), missing, CurrencySource::ObjectiveSkipped);
	set_claimed(get_save_key_is_reward_claimed(objective), true);
}

} // namespace game
