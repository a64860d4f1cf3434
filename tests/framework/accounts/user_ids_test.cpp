// The ids of the player and the device, on new installations and after an update of the game.
#include "engine/system/preferences.h"
#include "framework/accounts/user_ids.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace hadrix;
using engine::Preferences;

// Names of the changed ids in order, each followed by a space, so one comparison checks both order
// and number.
static std::string s_changed;
static void note_change(UserIDType type) { s_changed += engine::Value(type).text() + " "; }

TEST_CASE("User ids are created once and kept after a restart")
{
	const DataFolder scratch;
	std::string install_id;
	CHECK(UserIDs::get_user_id(UserIDType::PlayerID).empty());
	// The install id can be read before initialize(), while the player id is still empty.
	CHECK(UserIDs::InstallID().size() == 36);
	UserIDs::on_user_id_changed_event.add<&note_change>();
	UserIDs::initialize();
	CHECK(s_changed == "PlayerID Username ");
	CHECK(UserIDs::get_user_id(UserIDType::PlayerID).size() == 45);
	std::string advertiser_id;
	// The id is already known, so the listener is called inside this call; nothing runs the loop
	// before the check.
	UserIDs::add_OnAdvertiserIDObtained([&](const std::string& id) { advertiser_id = id; });
	CHECK(advertiser_id == UserIDs::get_user_id(UserIDType::AdvertiserID));
	CHECK(UserIDs::get_all_device_ids().size() == 4);

	s_changed.clear();
	CHECK(UserIDs::set_username("SomeBody") == "somebody");
	// Equal to the stored name once lowercased, so no second change is announced.
	CHECK(UserIDs::set_username("SOMEBODY") == "somebody");
	// Setting a blank id is announced as well, whereas the advertiser id cannot be changed this
	// way and stays silent.
	UserIDs::set_user_id(UserIDType::GooglePlayGames, "");
	UserIDs::set_user_id(UserIDType::AdvertiserID, "refused");
	CHECK(s_changed == "Username GooglePlayGames ");
	CHECK(UserIDs::get_user_id(UserIDType::AdvertiserID) == advertiser_id);

	// A separate process has none of this one's memory, so the name must come from storage.
	CHECK(in_new_process(scratch.path,
	                     [] { return Preferences::get_string(UserIDs::USERNAME_KEY) == "somebody"; }));
}

TEST_CASE("User ids that older versions stored are kept")
{
	const DataFolder scratch;
	Preferences::set_string("AccountsManager::qv_id", "account");
	Preferences::set_string("UserIDs::user_guid", "old name");
	UserIDs::on_user_id_changed_event.add<&note_change>();
	UserIDs::initialize();
	// Taking over stored ids is not a change, so listeners hear nothing.
	CHECK(s_changed.empty());
	CHECK(Preferences::get_string(UserIDs::PLAYER_ID_KEY) == "account");
	CHECK(UserIDs::get_user_id(UserIDType::Username) == "old name");
	// The old key is removed once its value has moved.
	CHECK_FALSE(Preferences::has("UserIDs::user_guid"));
}
