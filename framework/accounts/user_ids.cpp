/*
 * Gathers the ids in one map in memory, s_user_id_repository. Installation id, player id and
 * username come from Preferences or are created when missing; vendor and device ids are read from
 * the platform at initialization; the ids of social services arrive through set_user_id() and are
 * not stored; a routine polls for the advertiser id. Setters update the map before raising
 * on_user_id_changed_event, so listeners read the new value.
 */
#include "framework/accounts/user_ids.h"

#include "engine/system/cryptography.h"
#include "engine/system/languages.h"
#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "platform/user_ids/qv_user_ids.h"

namespace hadrix {

using engine::Preferences;

static constexpr const char* OLD_USERNAME_KEY = "UserIDs::user_guid";
// Older versions used the account id as the player id.
static constexpr const char* OLD_PLAYER_ID_KEY = "AccountsManager::qv_id";
static constexpr const char* ADVERTISER_ID_ROUTINE = "advertiser_id_routine";

// The names under which ids are reported. A new type needs an entry here and in one of the two
// lists below, or the reports leave it out.
static constexpr std::pair<UserIDType, const char*> ID_KEYS[] = {{UserIDType::Facebook, "facebook_id"},
                                                                 {UserIDType::GooglePlayGames, "gpgs_id"},
                                                                 {UserIDType::QVID, "qv_id"},
                                                                 {UserIDType::GameCenter, "gamecenter_id"},
                                                                 {UserIDType::AdvertiserID, "advertiser_id"},
                                                                 {UserIDType::VendorID, "vendor_id"},
                                                                 {UserIDType::DeviceID, "device_id"},
                                                                 {UserIDType::Username, "username"},
                                                                 {UserIDType::PlayerID, "player_id"},
                                                                 {UserIDType::InstallID, "install_id"}};
// These are exactly the types that set_user_id() accepts; it ignores those in DEVICE_IDS.
static constexpr UserIDType SOCIAL_IDS[] = {UserIDType::Facebook, UserIDType::GooglePlayGames,
                                            UserIDType::QVID,     UserIDType::GameCenter,
                                            UserIDType::Username, UserIDType::PlayerID};
static constexpr UserIDType DEVICE_IDS[] = {UserIDType::AdvertiserID, UserIDType::VendorID,
                                            UserIDType::DeviceID, UserIDType::InstallID};

// Flushes at once, so that a newly made id is not lost if the program ends abruptly and replaced
// by a different one at the next start.
static void keep(const char* key, const std::string& id)
{
	Preferences::set_string(key, id);
	Preferences::flush();
}

void UserIDs::initialize()
{
	if (s_is_initialized) return;
	// Set before the ids are loaded, because creating a player id or username raises the change
	// event: its listeners can then already use get_user_id(), and a nested initialize() returns
	// at once.
	s_is_initialized = true;
	InstallID();
	load_player_id();
	load_username();
	platform::QVUserIDs& device = platform::QVUserIDs::instance();
	s_user_id_repository[UserIDType::VendorID] = device.get_vendor_id();
	s_user_id_repository[UserIDType::DeviceID] = device.system_info_device_unique_identifier();
	if (!IsAdvertiserIDObtained()) start_advertiser_id_routine();
	StatusReport::subscribe(StatusReport::provider<&UserIDs::on_request_status_listener>());
}

std::string UserIDs::InstallID()
{
	std::string& id = s_user_id_repository[UserIDType::InstallID];
	// Looks in memory first, then in Preferences, and creates a GUID only if both are empty. It
	// depends on nothing that initialize() sets up, which is why it can be called earlier.
	if (id.empty()) id = Preferences::get_string(INSTALL_ID_KEY);
	if (id.empty()) keep(INSTALL_ID_KEY, id = engine::random_guid());
	return id;
}

void UserIDs::load_player_id()
{
	std::string id = Preferences::get_string(PLAYER_ID_KEY);
	if (id.empty()) {
		// A player known from an older version keeps that id, which is copied to the new key
		// without a change event. Only if neither key has one is a new id made, "playerid."
		// followed by a GUID, and announced through set_player_id().
		id = Preferences::get_string(OLD_PLAYER_ID_KEY);
		if (id.empty()) return set_player_id(PLAYER_ID_PREFIX + engine::random_guid());
		Preferences::set_string(PLAYER_ID_KEY, id);
	}
	s_user_id_repository[UserIDType::PlayerID] = id;
}

void UserIDs::load_username()
{
	const std::string old_name = Preferences::get_string(OLD_USERNAME_KEY);
	// A name under the old key replaces the one under the current key. The old key must then be
	// removed, or it would overwrite any later name at the next start.
	if (!old_name.empty()) {
		Preferences::set_string(USERNAME_KEY, old_name);
		Preferences::remove(OLD_USERNAME_KEY);
	}
	const std::string name = Preferences::get_string(USERNAME_KEY);
	if (name.empty())
		set_username({});
	else
		s_user_id_repository[UserIDType::Username] = name;
}

std::string UserIDs::get_user_id(UserIDType type)
{
	// Uses find() because operator[] would insert an empty entry, which get_available_ids() would
	// then report as an available id.
	const auto found = s_user_id_repository.find(type);
	return s_is_initialized && found != s_user_id_repository.end() ? found->second : std::string{};
}

void UserIDs::set_user_id(UserIDType type, const std::string& id)
{
	switch (type) {
	case UserIDType::Facebook:
	case UserIDType::GooglePlayGames:
	case UserIDType::QVID:
	// Kept in memory only, so these ids have to be set again after each start. The event is raised
	// even if the id is unchanged or empty, which is how listeners learn of a logout.
	case UserIDType::GameCenter: s_user_id_repository[type] = id; return on_user_id_changed_event(type);
	case UserIDType::Username: set_username(id); return;
	case UserIDType::PlayerID: return set_player_id(id);
	default: return;
	}
}

void UserIDs::set_player_id(const std::string& id)
{
	std::string& current = s_user_id_repository[UserIDType::PlayerID];
	// Setting the same id again neither writes to Preferences nor raises the event.
	if (id.empty() || id == current) return;
	keep(PLAYER_ID_KEY, current = id);
	on_user_id_changed_event(UserIDType::PlayerID);
}

std::string UserIDs::set_username(const std::string& name)
{
	// Lowered before the comparison, so "Ann" counts as unchanged when the current name is "ann".
	// An empty name gets a new GUID at each call and thus always counts as a change.
	const std::string kept = name.empty() ? engine::random_guid() : engine::to_lower(name);
	std::string& current = s_user_id_repository[UserIDType::Username];
	if (kept == current) return kept;
	keep(USERNAME_KEY, current = kept);
	on_user_id_changed_event(UserIDType::Username);
	return kept;
}

bool UserIDs::IsAdTrackingEnabled() { return platform::QVUserIDs::instance().is_ad_tracking_enabled(); }

void UserIDs::add_OnAdvertiserIDObtained(std::function<void(const std::string&)> listener,
                                         engine::AnyRef owner)
{
	// The order matters: a routine that obtains the id at once has already served the waiting
	// listeners, so the id is checked again after the start. Adding this listener without that
	// check would leave it waiting for a call that has passed.
	if (!IsAdvertiserIDObtained()) start_advertiser_id_routine();
	if (IsAdvertiserIDObtained()) return listener(*s_advertiser_id);
	on_advertiser_id_obtained.add(std::move(listener), owner);
}

// Does nothing if the routine is already running.
void UserIDs::start_advertiser_id_routine()
{
	// The class has no instances, so the address of a static member stands in as the owner of the
	// routine.
	CoroutineManager::Instance().start_coroutine(&s_user_id_repository, ADVERTISER_ID_ROUTINE,
	                                             advertiser_id_routine());
}

engine::Routine UserIDs::advertiser_id_routine()
{
	// Asks the platform once per frame until it returns a value; an empty text also counts as one
	// and ends the polling. The map is filled before the listeners run, so get_user_id() agrees
	// with the id passed to them.
	while (!(s_advertiser_id = platform::QVUserIDs::instance().get_advertiser_id()))
		co_await engine::end_of_frame;
	s_user_id_repository[UserIDType::AdvertiserID] = *s_advertiser_id;
	on_advertiser_id_obtained(*s_advertiser_id);
}

engine::ValueMap UserIDs::get_available_ids(std::span<const UserIDType> types)
{
	engine::ValueMap ids;
	// The test with contains() comes before operator[], so asking for an id that was never set
	// does not create it.
	for (const UserIDType type : types)
		for (const auto& [named_type, name] : ID_KEYS)
			if (named_type == type && s_user_id_repository.contains(type))
				ids.set(name, s_user_id_repository[type]);
	return ids;
}

engine::ValueMap UserIDs::get_all_available_social_ids() { return get_available_ids(SOCIAL_IDS); }
engine::ValueMap UserIDs::get_all_device_ids() { return get_available_ids(DEVICE_IDS); }
engine::ValueMap UserIDs::get_all_available_ids()
{
	engine::ValueMap ids = get_all_available_social_ids();
	// The names in ID_KEYS are all different, so merging the device ids overwrites no social id.
	for (const auto& [name, id] : get_all_device_ids()) ids.set(name, id);
	return ids;
}

StatusReport::Status UserIDs::on_request_status_listener()
{
	// Built anew for each report, so ids obtained since the last one are included.
	std::string text = "\tAvailable IDs:\n";
	for (const auto& [name, id] : get_all_available_ids()) text += engine::format("\t\t{0}: {1}\n", name, id);
	return {"Hadrix", "UserIDs", text, {}};
}

} // namespace hadrix
