// The stand-ins for the device and for outside services, used through their interfaces.
#include "engine/core/loop.h"
#include "engine/objects/action.h"
#include "engine/system/disk_queue.h"
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "engine/ui/label.h"
#include "engine/ui/root.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "platform/apps_flyer/qv_apps_flyer.h"
#include "platform/device_permissions/qv_device_permissions.h"
#include "platform/device_utilities/device_utilities.h"
#include "platform/device_utilities/native_dialog.h"
#include "platform/event_file.h"
#include "platform/leanplum/qv_leanplum_android.h"
#include "platform/native_logger/native_logger.h"
#include "platform/qa_toolkit/qa_toolkit_bridge.h"
#include "platform/recorder.h"
#include "platform/user_ids/qv_user_ids.h"
#include "tests/engine/system/scratch.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <semaphore>
#include <thread>

using namespace platform;

namespace {

struct Receiver : engine::Component {
	COMPONENT(Receiver, engine::Component)
	std::string log;
	void on_dialog_positive_button(const std::string& id) { log += "+" + id; }
	void on_dialog_negative_button(const std::string& id) { log += "-" + id; }
	ACTIONS(on_dialog_positive_button, on_dialog_negative_button)
};

// Records what the stand-ins report from other threads. The main thread waits with `count`.
struct Reports : QVLeanplumAndroidCallback, QVLeanplumABTestAndroidCallback, QVNativeLoggerAndroidCallback {
	std::string log;
	std::thread::id thread;
	std::counting_semaphore<> count{0};

	void take(const std::string& what)
	{
		log += what;
		thread = std::this_thread::get_id();
		count.release();
	}
	void on_system_initialized_event() override { take("started "); }
	void on_variables_updated_event() override { take("values "); }
	void native_logic_error_log_callback(const std::string& json) override { take(json); }
};

} // namespace

TEST_CASE("The native dialog sends its answer in a later frame, with the request's id")
{
	Receiver& receiver = engine::Loop::current().root().add_child(DIALOG_RECEIVER).add<Receiver>();
	DeviceUtilities& device = DeviceUtilities::instance();
	s_dialog_answer = false;
	device.show_generic_dialog_activity(7, "Title", "Text", "Yes", "No", false);
	device.show_generic_dialog_activity(8, "Title", "Text", "Fine", "", false);
	CHECK(receiver.log.empty());
	engine::Loop::current().step(0.1f);
	CHECK(receiver.log == "-7+8");

	receiver.log.clear();
	engine::SceneObject& root = engine::UIRoot::make(engine::Loop::current().root()).object();
	const engine::SceneObject& dialog =
	    NativeDialogView::open({9, "Title", "Text", "Yes", "No", false}, root).object();
	Player::step(3);
	Player::click({0, 150}); // beside the buttons
	CHECK(receiver.log.empty());
	const auto labels = dialog.all_in_children<engine::UILabel>();
	Player::click((*std::ranges::find(labels, "No", &engine::UILabel::text))->object());
	Player::step();
	CHECK(receiver.log == "-9");
	CHECK_FALSE(root.in_children<NativeDialogView>());
}

TEST_CASE("The device copies files between its storages, and reports its free space, preferences and network")
{
	const DataFolder data;
	const Recorder recorder;
	DeviceUtilities& device = DeviceUtilities::instance();
	const std::string internal = device.get_internal_storage_path(),
	                  external = device.get_external_storage_path();
	CHECK(engine::replace_file(internal + "/logs/deep/a.txt", "text"));
	device.copy_internal_files_to_external_storage("logs", "copy");
	CHECK(engine::read_file(external + "/copy/deep/a.txt") == "text");
	CHECK(device.is_enough_space_available(internal, 1));
	CHECK_FALSE(device.is_enough_space_available(internal, INT64_MAX));
	CHECK(device.get_available_space_in_bytes(internal) <= device.get_total_space_in_bytes(internal));
	CHECK(device.get_current_network_type() == "NonMobile");

	CHECK(device.get_preference_store_and_metadata() == "{}");
	engine::Preferences::set_int("a\"\n", 1);
	engine::Preferences::set_string("b", "text");
	CHECK(device.get_preference_store_and_metadata() ==
	      R"({"a\"\u000a":{"type":"int"}, "b":{"type":"string"}})");
	CHECK_FALSE(QVDevicePermissions::instance().is_permission_granted("WRITE_EXTERNAL_STORAGE"));
	CHECK_FALSE(QAToolkitBridge::instance().is_available());

	const auto copies = recorder.of("copy_internal_files_to_external_storage");
	REQUIRE(copies.size() == 1);
	CHECK(copies[0].arguments == engine::ValueList{"logs", "copy"});
}

TEST_CASE("The device ids stay the same after a restart, and damaged ones are replaced")
{
	const DataFolder data;
	const auto ids = [] {
		QVUserIDs::set_instance(nullptr);
		QVUserIDs& plugin = QVUserIDs::instance();
		return plugin.get_advertiser_id().value() + plugin.get_vendor_id() +
		       plugin.system_info_device_unique_identifier();
	};
	const std::string first = ids();
	CHECK(first.size() == 3 * 36);
	CHECK(first.substr(0, 36) != first.substr(36, 36));
	CHECK(ids() == first);
	CHECK(engine::replace_file(data.path + "/device_ids", "damaged"));
	CHECK(ids().size() == 3 * 36);
}

TEST_CASE("The analytics service reports on another thread when it has started, and writes events to a file")
{
	const DataFolder data;
	const auto reports = std::make_shared<Reports>();
	QVLeanplumAndroid& service = QVLeanplumAndroid::instance();
	service.init_variables({{"Quests.Cooldown~~float", 3600.f}}, reports);
	CHECK(reports->log.empty());
	service.init("app", "key", true, "2.30", "device", "player", {}, reports);
	reports->count.acquire();
	reports->count.acquire();
	CHECK(reports->log == "started values ");
	CHECK(reports->thread != std::this_thread::get_id());
	service.request_new_values_from_server();
	reports->count.acquire();
	CHECK(reports->log == "started values values ");
	CHECK(service.get_current_variable_values().find("\"DailyReward.PlayerLevelRequirement\": 5") !=
	      std::string::npos);

	service.track_event("Game:Start", 2, {});
	QVAppsFlyer::instance().initialize("secret", "player");
	s_are_events_written = false;
	service.track_event("Game:Unseen", 2, {});
	engine::DiskQueue::finish();
	const std::string events = engine::read_file(data.path + "/FileLogs/Leanplum.txt").value();
	CHECK(events.find("track_event Game:Start 2") != std::string::npos);
	CHECK(events.find("Unseen") == std::string::npos);
	const std::string advertising = engine::read_file(data.path + "/FileLogs/AppsFlyer.txt").value();
	CHECK(advertising.find("initialize player") != std::string::npos);
	CHECK(advertising.find("secret") == std::string::npos);
}

TEST_CASE("An event file keeps its newest lines in order, within a bounded size")
{
	const DataFolder data;
	const std::string filler = std::string(5000, 'x') + "\n" + std::string(5000, 'y');
	for (int number = 0; number < 350; ++number) write_event("Service", "track", {filler, number});
	engine::DiskQueue::finish();
	const std::string folder = data.path + "/FileLogs/";
	REQUIRE(engine::list_folder(folder).size() == 2);
	std::string lines;
	for (const char* const name : {"ServicePrev.txt", "Service.txt"}) {
		CHECK(engine::file_size(folder + name) <= EVENT_FILE_MAX_BYTES);
		lines += engine::read_file(folder + name).value();
	}
	const auto num_lines = std::ranges::count(lines, '\n');
	CHECK(num_lines > 100);
	size_t at = 0;
	for (auto number = 350 - num_lines; number < 350 && at != lines.npos; ++number)
		at = lines.find("y " + std::to_string(number) + "\n", at);
	CHECK(at != lines.npos);

	hadrix::FileLogger::rotate_logs(); // as at each start
	write_event("Service", "track", {});
	engine::DiskQueue::finish();
	CHECK(engine::list_folder(folder).size() == 2);
}

TEST_CASE("The native logger reports an unknown log level on another thread")
{
	const auto reports = std::make_shared<Reports>();
	NativeLogger& logger = NativeLogger::instance();
	logger.initialize(reports);
	logger.log_msg_from_game(4, "Default", "An error, as it should be.");
	logger.log_msg_from_game(9, "Default", "Nobody knows this level.");
	reports->count.acquire();
	CHECK(reports->log.find("unknown level 9") != std::string::npos);
	CHECK(reports->thread != std::this_thread::get_id());
}
