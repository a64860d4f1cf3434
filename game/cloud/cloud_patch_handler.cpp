/*
 * Carries a support patch from the cloud into the save. A header request leads to loading the
 * latest state, which parse splits into grants and plain save values and parse_data stores as the
 * loaded or the waiting patch. The popup calls keep_until_granted before showing it, and load then
 * grants it, records its id and moves the waiting patch up. Once a save with that id has been
 * written, the marker is posted. IsRequestingHeader ties header events to this class's own
 * request, because CloudSaveHandler listens to the same events.
 */
#include "game/cloud/cloud_patch_handler.h"

#include "engine/core/guarded.h"
#include "engine/system/cryptography.h"
#include "engine/values/number_text.h"
#include "framework/accounts/qv_cloud_save_manager.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/cloud/cloud_payload.h"
#include "game/cloud/cloud_save_handler.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/animal_type.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_source.h"
#include "game/enums/egg_type.h"
#include "game/save/save_system.h"
#include "game/save/save_writer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {

using hadrix::QVCloudSaveManager;

CloudPatchHandler::Patch CloudPatchHandler::s_patch;
CloudPatchHandler::Patch CloudPatchHandler::s_next_patch;

void CloudPatchHandler::add_listeners()
{
	// Makes a repeated call harmless: without it each listener would be registered twice.
	remove_listeners();
	listen<&on_header_info_load_success_listener>(QVCloudSaveManager::OnHeaderInfoLoadSuccessEvent);
	listen<&on_header_info_load_failed_listener>(QVCloudSaveManager::OnHeaderInfoLoadFailedEvent);
	listen<&on_save_state_load_success_listener>(QVCloudSaveManager::OnSaveStateLoadSuccessEvent);
	listen<&on_save_state_load_failed_listener>(QVCloudSaveManager::OnSaveStateLoadFailedEvent);
	listen<&on_save_state_post_success_listener>(QVCloudSaveManager::OnSaveStatePostSuccessEvent);
	listen<&on_save_state_post_failed_listener>(QVCloudSaveManager::OnSaveStatePostFailedEvent);
	s_is_listening = true;
}

void CloudPatchHandler::remove_listeners()
{
	stop_listening();
	s_is_listening = false;
}

std::string CloudPatchHandler::CloudPatchID() { return CloudSaveHandler::PlayerID(); }

// ---- Fetching

void CloudPatchHandler::get_new_cloud_data()
{
	// Without listeners nothing would reset IsRequestingHeader, so a request made too early would
	// block all later ones. The two handlers also take turns, since a header event does not say
	// whose request it answers.
	if (!s_is_listening || IsRequestingHeader || CloudSaveHandler::IsRequestingHeader) return;
	IsRequestingHeader = true;
	QVCloudSaveManager::load_header(CloudPatchID(), engine::ValueMap());
}

void CloudPatchHandler::on_header_info_load_success_listener()
{
	if (!IsRequestingHeader) return;
	if (!QVCloudSaveManager::get_available_save_states(SAVE_TYPE).empty())
		QVCloudSaveManager::load_latest_save_state(CloudPatchID(), engine::ValueMap(), SAVE_TYPE);
	IsRequestingHeader = false;
}

void CloudPatchHandler::on_save_state_load_success_listener(const std::string& save_type, int32_t save_id,
                                                            const std::string& data)
{
	if (save_type != SAVE_TYPE) return;
	// This patch was granted before, but its marker has not replaced it in the cloud, for example
	// because the game was killed in between. Only the marker is tried again.
	if (save_id == SaveSystem::get_int(SAVE_KEY_GRANTED_SAVE_ID)) return post_marker_once_saved();
	if (parse_data(data, save_id)) on_cloud_patch_available_event();
}

// An unclaimed patch is fetched again and again, and must not wait behind itself.
bool CloudPatchHandler::parse_data(const std::string& data, int32_t save_id)
{
	Patch patch = parse(data);
	if (!patch.save_values) return false;
	patch.save_id = save_id;
	// While patch 7 is kept, fetching 7 again changes nothing, and fetching 8 puts it in
	// s_next_patch, where a later 9 would replace it. Without a kept patch the new one simply
	// becomes the loaded one.
	if (!s_is_kept)
		s_patch = std::move(patch);
	else if (save_id != s_patch.save_id)
		s_next_patch = std::move(patch);
	return true;
}

// Returns a patch without save values if the payload holds none.
CloudPatchHandler::Patch CloudPatchHandler::parse(const std::string& data)
{
	std::string bytes = CloudPayload::decode(data);
	// Text that could not be decoded ends here as well, since decode then returns no bytes.
	if (bytes.size() <= 1) return {}; // the marker
	std::optional<SaveData> values = SaveStateExporter::load_from_data(std::move(bytes));
	if (!values) return {};
	// Taking the message out of the table keeps it from being written into the save. A body
	// without this key is not treated as a patch.
	const auto message = values->strings.extract(SAVE_KEY_MESSAGE_TO_USER);
	if (!message) return {};
	// Checked before the grants are taken out, so a patch that consists of grants alone is still
	// valid, while a message alone is not.
	if (values->ints.empty() && values->floats.empty() && values->doubles.empty() && values->strings.empty())
		return {};

	Patch patch;
	// The overload is chosen by the table's value type: integers are tried as animals, eggs and
	// candies, doubles as currencies. Each entry taken is erased, so that write_save_values does
	// not also store it as a save value.
	const auto take = [&](const auto& entry) { return patch.take_grant(entry.first, entry.second); };
	std::erase_if(values->ints, take);
	std::erase_if(values->doubles, take);
	patch.message_to_user = message.mapped();
	patch.save_values = std::move(values);
	return patch;
}

// Returns true if the key names a grant, even one that is dropped for its count or its candy level.
bool CloudPatchHandler::Patch::take_grant(const std::string& key, int32_t count)
{
	// Caps the count at the queue's limit. The lower bound is checked separately for eggs and
	// candies below.
	count = std::min(count, QueueManager::QUEUE_LIMIT);
	if (const AnimalType type = engine::parse_enum(key, AnimalType::Invalid); type != AnimalType::Invalid) {
		animal_types.push_back(type);
		return true;
	}
	if (const EggType type = engine::parse_enum(key, EggType::Invalid); type != EggType::Invalid) {
		if (count >= 1) egg_types[type] = count;
		return true;
	}
	constexpr std::string_view PREFIX = SAVE_KEY_CANDY_LEVEL;
	if (!key.starts_with(PREFIX)) return false;
	// "CloudPatchHandler::CandyLevel12" with a count of 3 gives candy[12] = 3. If no number
	// follows the prefix, the entry is no grant and stays among the save values.
	const std::optional<int32_t> level = engine::parse_int(key.substr(PREFIX.size()));
	if (level && count >= 1 && CandyManager::get_definition(*level)) candy[*level] = count;
	return level.has_value();
}

bool CloudPatchHandler::Patch::take_grant(const std::string& key, double amount)
{
	const CurrencyType type = engine::parse_enum(key, CurrencyType::Invalid);
	if (type == CurrencyType::Invalid) return false;
	// A zero, negative, infinite or NaN amount grants nothing, but its key still counts as taken
	// and so does not reach the save.
	if (std::isfinite(amount) && amount > 0)
		currency_deltas.emplace_back(type, amount, CurrencySource::CloudPatch);
	return true;
}

void CloudPatchHandler::Patch::replace_owned_animals()
{
	// Erases an animal only if there is a valid duplicate pay for it, and adds that pay to the
	// existing treat entry. With 50 treats in the patch and two owned animals paying 20 each, one
	// entry of 90 remains. A second call is harmless, because converted animals have left the
	// list.
	std::erase_if(animal_types, [this](AnimalType type) {
		const auto pay =
		    AnimalManager::get_duplicate_pay(AnimalManager::get_definition(type), CurrencySource::CloudPatch);
		if (!pay.IsValid()) return false;
		const auto treats = std::ranges::find(currency_deltas, CurrencyType::Treat,
		                                      [](const auto& delta) { return delta.CurrencyType(); });
		if (treats == currency_deltas.end())
			currency_deltas.push_back(pay);
		else
			treats->set_Amount(treats->Amount() + pay.Amount());
		return true;
	});
}

void CloudPatchHandler::clear_cloud_data()
{
	s_patch = s_next_patch = {};
	s_is_kept = false;
}

// ---- Granting

void CloudPatchHandler::keep_until_granted()
{
	s_is_kept = true;
	s_patch.replace_owned_animals();
}

void CloudPatchHandler::load()
{
	if (!IsCloudDataAvailable()) return;
	on_cloud_patch_load_begin_event();
	s_is_granting = true; // an egg can start a tutorial, which would save at once
	engine::guarded(Main::Data(), &grant);
	s_is_granting = false;
	// Must come before the next line, which overwrites s_patch and with it the id.
	SaveSystem::set_int(SAVE_KEY_GRANTED_SAVE_ID, s_patch.save_id);
	// Leaves s_next_patch empty, so the same patch cannot move up twice. The new loaded patch is
	// not kept until it is shown in turn.
	s_patch = std::exchange(s_next_patch, {});
	s_is_kept = false;
	post_marker_once_saved();
	on_cloud_patch_load_complete_event();
	if (IsCloudDataAvailable()) on_cloud_patch_available_event();
}

void CloudPatchHandler::grant()
{
	// The save values go first, because written later they could overwrite what the grants have
	// just stored.
	write_save_values();
	// Repeated here because the player may have gained one of the animals since the popup opened,
	// and load can also run without keep_until_granted. It has to precede both create_animals and
	// add_amount, as it moves entries from one list to the other.
	s_patch.replace_owned_animals();
	AnimalManager::create_animals(s_patch.animal_types, AnimalSource::CloudPatch);
	// Eggs come before candies, which could fill the queue.
	for (const auto& [type, count] : s_patch.egg_types)
		BoardManager::create_egg(type, count, EggSource::CloudPatch);
	BoardManager::create_candy_boxes(s_patch.candy, CandySource::CloudPatch);
	CurrencyManager::add_amount(s_patch.currency_deltas);
}

// Many managers keep what follows from the player's level, such as the shop's level and the quick-buy candy.
void CloudPatchHandler::write_save_values()
{
	// Read before the write, since the event reports the old level along with the new one.
	const int32_t level = PlayerManager::Level();
	CloudPayload::write_to_save(*s_patch.save_values);
	if (PlayerManager::Level() == level) return;
	PlayerManager::refresh();
	PlayerManager::on_player_level_changed_event(level, PlayerManager::Level());
}

void CloudPatchHandler::post_marker_once_saved()
{
	const int32_t granted = SaveSystem::get_int(SAVE_KEY_GRANTED_SAVE_ID);
	// If a marker for this id is already waiting, no second callback is registered. If 8 is
	// granted while 7 waits, the callback for 7 finds 8 here and leaves the posting to the
	// callback for 8.
	if (std::exchange(s_marker_save_id, granted) == granted) return;
	SaveWriter::current().call_when_next_is_written([granted] {
		if (s_marker_save_id != granted) return; // a later patch has been granted, which this save may lack
		s_marker_save_id.reset();
		// The marker would hide a newer patch that has arrived meanwhile.
		if (IsCloudDataAvailable()) return;
		// One zero byte is the shortest body that post accepts, and parse takes a body of that
		// length for no patch.
		post(CloudPatchID(), std::string(1, '\0'));
	});
	// Asks for a write even if nothing else has changed, as the callback above waits for one.
	SaveSystem::set_IsDataModified(true);
	Main::accelerate_auto_save();
}

void CloudPatchHandler::post(const std::string& user_id, const std::string& serialized_bytes)
{
	if (user_id.empty() || serialized_bytes.empty()) return;
	clear_cloud_data();
	s_pending_id = user_id;
	QVCloudSaveManager::post_state(user_id, SAVE_TYPE, engine::to_base64(serialized_bytes));
}

} // namespace game
