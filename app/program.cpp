#include "app/program.h"

#include "app/content_check.h"
#include "app/narrator.h"
#include "app/shots.h"
#include "engine/audio/sound_output.h"
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/core/content_folder.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/input/real_time.h"
#include "engine/render/look.h"
#include "engine/render/pictures.h"
#include "engine/render/screen.h"
#include "engine/system/disk_queue.h"
#include "engine/system/display_loss.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "engine/system/message_box.h"
#include "engine/ui/root.h"
#include "engine/values/date.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "game/app/main.h"
#include "game/app/save_notice.h"
#include "game/base/build_flags.h"
#include "game/cloud/ui/screen_cloud_patch.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/screens/screen_map.h"
#include "game/save/save_obstacle.h"
#include "game/save/save_state_exporter.h"
#include "game/save/save_system.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/util/class_tests.h"
#include "platform/servers/servers.h"
#include "platform/servers/time_server.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace game {

using engine::Loop;
using engine::Texts;

void Program::start(bool has_tutorials)
{
	TutorialManager::IsCompletedAtSetup = !has_tutorials;
	platform::use_time_server_stand_in();
	platform::Servers::use_stand_in();
	engine::UIRoot::make(Loop::current().root()).object().survive_scene_changes();
	engine::Templates::change_scene(FIRST_SCENE);
}

bool Program::advance_to_habitat()
{
	if (!Main::IsGamePlayable()) return false;
	if (ScreenMap::IsScreenIdle()) ScreenManager::show<ScreenHabitat>({UISource::HUDBottomButtonHabitat});
	return ScreenHabitat::IsScreenIdle() && HUD::Bottom()->IsBoardIdle() && !UIManager::IsLoading();
}

static int s_reported = 0;

static void count_report(const std::string&, const std::string&, engine::LogKind kind)
{
	s_reported += kind != engine::LogKind::Message && kind != engine::LogKind::Warning;
}

static void count_framework_error(const std::string& text)
{
	++s_reported;
	std::fprintf(stderr, "error: %s\n", text.c_str());
}

static void count_reports()
{
	engine::on_log_event().add<&count_report>();
	hadrix::DebugManager::on_error_event.add<&count_framework_error>();
}

// ---- In a window ----------------------------------------------------------------

static std::string describe_damage(const std::string& damage)
{
	constexpr const char* KEY = "ERROR_CONTENT_DAMAGED";
	if (Texts::find(KEY)) return Texts::format(KEY, {damage});
	return "The game's texts are damaged. Your progress is safe. Download the game again to play on.\n\n" +
	       damage;
}

// Throws the reason, in the player's language, when the game must not start on this content or data folder.
static void check_folders()
{
	if (engine::content_folder().empty())
		throw std::runtime_error("The game's folder \"content\" is missing.");
	const bool is_alone = engine::lock_data_folder();
	const std::string damage = ContentCheck::find_damage();
	UIManager::load_language();
	if (!damage.empty()) throw std::runtime_error(describe_damage(damage));
	if (!is_alone) throw std::runtime_error(Texts::get("ERROR_ALREADY_RUNNING"));
	if (BuildFlags::IsCustomerSupportTool) return; // It has no save.
	if (!SaveSystem::IsLoadSuccessful())
		throw std::runtime_error(
		    Texts::format("ERROR_SAVE_UNREADABLE", {SaveStateExporter::get_save_directory()}));
	if (const int cause = SaveObstacle::find()) throw std::runtime_error(SaveObstacle::describe(cause));
}

// The staff's tools leave the player's files alone, but share the servers' stand-in with the game.
static void use_staff_folder()
{
	setenv("TALLOWICK_SERVERS", (engine::data_folder() + "/servers").c_str(), /*overwrite=*/false);
	engine::set_data_folder(engine::data_folder() + "/support");
}

// Waits until everything is on the disk. Returns false when the save could not be written.
static bool finish_writing()
{
	const bool is_saved = SaveSystem::finish_writing();
	engine::LocalHosts::wait_until_idle();
	engine::DiskQueue::finish();
	return is_saved;
}

static void save_before_exit()
{
	Loop::current().quit();
	finish_writing();
}

static void play_in_window()
{
	engine::Screen screen("Tallowick", 540, 960);
	screen.set_icon(engine::make_sprite(engine::Look::main().image("candy")->sprite, 128));
	screen.has_letter_box = true; // hides the pieces that wait outside the view, such as toasts
	engine::Look::main().find_color("night", screen.background);
	engine::Input::current().source = [&](SDL_Event& event) { return screen.next_event(event); };
	engine::call_when_display_is_lost(&save_before_exit);
	engine::SoundOutput::current().open();
	Program::start(/*has_tutorials=*/!BuildFlags::IsCustomerSupportTool);
	Loop::current().root().in_children<engine::UIRoot>()->set_screen(&screen);
	engine::RealTime::run();
	Loop::current().close();
	engine::SoundOutput::current().close();
}

int Program::play(bool has_player)
{
	// Without a handler, a write beyond the limit on file sizes would end the game instead of failing.
	std::signal(SIGXFSZ, [](int) {});
	if (BuildFlags::IsAdminTool || BuildFlags::IsCustomerSupportTool) use_staff_folder();
	check_folders();
	play_in_window();
	if (finish_writing()) return EXIT_SUCCESS;
	engine::log_error("The game could not be saved: progress since the last save is lost.");
	if (has_player && !engine::RealTime::is_signalled() && !SaveNotice::IsRead())
		engine::show_message_box(Main::GAME_NAME,
		                         Texts::get("PHRASE_NOT_SAVED") + "\n\n" + SaveNotice::get_reason());
	return EXIT_FAILURE;
}

int Program::play_narrated()
{
	count_reports();
	Narrator::start();
	const int status = play(/*has_player=*/false);
	return s_reported == 0 ? status : EXIT_FAILURE;
}

// ---- Without one ----------------------------------------------------------------

// An empty data folder, which is gone with this object.
struct TemporaryData {
	std::string path = "/tmp/tallowick-XXXXXX";
	TemporaryData()
	{
		if (!mkdtemp(path.data())) throw std::runtime_error("no temporary folder can be made");
		engine::set_data_folder(path);
	}
	~TemporaryData()
	{
		engine::LocalHosts::wait_until_idle();
		engine::delete_recursively(path);
	}
};

// Throws the first damage of the content, with which a manager could crash.
static void refuse_damaged_content()
{
	if (const std::string damage = ContentCheck::find_damage(); !damage.empty())
		throw std::runtime_error(damage);
}

int Program::run_headless(double seconds)
{
	refuse_damaged_content();
	const TemporaryData data;
	hadrix::FrameworkSettings::Instance().m_time_servers = {platform::TIME_SERVER_STAND_IN};
	count_reports();
	start();
	const engine::Date began = engine::Date::utc_now();
	bool is_at_habitat = false;
	for (double passed = 0; passed < seconds && !Loop::current().is_quitting(); passed += 1 / 60.0) {
		engine::Date::set_utc_now(began.add_seconds(passed));
		Loop::current().step(1 / 60.f);
		is_at_habitat = is_at_habitat || advance_to_habitat();
	}
	if (BuildFlags::IsCustomerSupportTool && !ScreenManager::is_active<ScreenCloudPatch>())
		engine::log_error("The support tool's screen is not shown.");
	Loop::current().quit();
	Loop::current().close();
	std::printf("%.0f seconds of the game: %d reported\n", seconds, s_reported);
	return s_reported == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}

// A screen or popup that the registry lacks can be drawn, but the game would never show it.
static void warn_if_unlisted(const std::string& name)
{
	const bool is_piece = QuibHelper::is_assignable(name, UIBase::CLASS_NAME_SCREEN) ||
	                      QuibHelper::is_assignable(name, UIBase::CLASS_NAME_POPUP);
	if (is_piece && std::ranges::count(UITemplateManager::class_names(), name) == 0)
		engine::log_warning(name + " is not in the registry of UITemplateManager: the game never shows it.");
}

static int save_one_shot(const std::string& name, const std::string& path)
{
	const TemporaryData data;
	count_reports();
	const bool is_saved = Shots::save(name, path);
	if (s_reported > 0) std::fprintf(stderr, "%s: %d reported\n", name.c_str(), s_reported);
	return is_saved && s_reported == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}

int Program::save_shot(const std::string& name, const std::string& path)
{
	refuse_damaged_content();
	if (name == "all") return Shots::save_all(path, &save_one_shot) ? EXIT_SUCCESS : EXIT_FAILURE;
	warn_if_unlisted(name);
	return save_one_shot(name, path);
}

} // namespace game
