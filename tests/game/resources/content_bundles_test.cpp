// The game's eight bundles: installed at the first start, used, and fetched again when they are lost.
#include "engine/content/resources.h"
#include "engine/core/loop.h"
#include "engine/render/look.h"
#include "engine/system/files.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/net/downloads/preinstalled_bundles.h"
#include "game/animals/animal_definition.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/habitat_ui/world/world_object_habitat.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/resources/resource_manager.h"
#include "tests/framework/net/downloads/download_fixture.h"
#include "tests/game/habitat_ui/habitat_fixture.h"
#include "tests/support/servers.h"

using namespace game;
using download_test::manager;
using download_test::run_until_idle;
using hadrix::DownloadManager;
using Bundles = AssetBundleManager;
using Type = AssetBundleType;

// The version comes from the bundle list the manager holds at that moment, so the same id gives
// another name once a newer manifest is in force. With version string 1.2, "animals_02" becomes
// "animals_02-v1.2". The id has to be in the list.
static std::string file_name(const std::string& id)
{
	return id + "-v" + manager().AvailableBundleInfos().at(id).VersionString;
}

// Compares the cached file byte for byte with the one of the same name in the preinstalled folder.
// The test of `installed` matters: without it, two files that are both absent would compare as
// equal and the check would pass.
static bool is_as_installed(const std::string& id)
{
	const auto installed = engine::load_text(hadrix::PreinstalledBundles::Folder() + "/" + file_name(id));
	return installed && engine::read_file(download_test::cached(file_name(id))) == installed;
}

// Needs a game that is visiting the ice habitat with at least one animal in it, because model 0 is
// examined too. Inactive scenery is not searched, so scenery that exists but is hidden fails the
// check.
static void check_ice_is_shown()
{
	const auto scenery =
	    engine::Loop::current().root().in_children<WorldObjectHabitat>(/*with_inactive=*/false);
	REQUIRE(scenery);
	CHECK(scenery->object().name == "SceneryIceBlue");
	CHECK(habitat_test::model(0).object().name == "PenguinAdelie");
}

TEST_CASE("content bundles: a new player without a server has every model, scenery and picture")
{
	GameFolder().play([] {
		// With no server to ask, whatever loads below has to come from the bundles installed with
		// the game.
		cut_off_servers();
		run_until(&Main::IsGamePlayable);
		CHECK_FALSE(Bundles::IsWaitingForAssetBundle());
		for (const Bundles::Bundle& bundle : Bundles::BUNDLES) CHECK(manager().is_bundle_loaded(bundle.id));

		// An id that belongs to a bundle must have a path below that bundle's own path. An id
		// without one must lie in "WorldObjects/". Creating the object then shows that the path
		// leads to something that loads.
		const auto check_made = [](const ResourceID& id) {
			CAPTURE(id.FilePath());
			const Bundles::Bundle* const bundle = Bundles::find(id.AssetBundleType());
			CHECK(id.FilePath().starts_with(bundle ? bundle->path : "WorldObjects/"));
			CHECK(ResourceManager::create<ResourceBase>(id, nullptr));
		};
		for (const HabitatType habitat : LineageManager::ActiveHabitatTypes()) {
			for (const AnimalType animal : HabitatManager::get_animal_types(habitat))
				check_made(AnimalManager::get_definition(animal)->WorldObjectID());
			// ComingSoon is left out of the scenery check only. Its animals, if it lists any, are
			// checked above like the others.
			if (habitat != HabitatType::ComingSoon)
				check_made(HabitatManager::get_definition(habitat)->WorldObjectID());
		}

		const std::string path = std::string(ResourceManager::PATH_DLC_TEXTURES_PRODUCTS) + "PackBackground";
		// The order of these calls matters. The path alone finds nothing until a call has named
		// the bundle and so loaded the picture. After that the path alone gives the same picture.
		CHECK(ResourceManager::load_texture(path).empty());
		const std::string picture = ResourceManager::load_texture(path, Type::ProductPack_00);
		CHECK(engine::Look::main().find_image(picture));
		CHECK(ResourceManager::load_texture(path) == picture);
		// Once the bundle is deleted, a call that names it comes back empty, even though the
		// picture was loaded a moment ago.
		Bundles::delete_asset_bundle(Type::ProductPack_00);
		CHECK(ResourceManager::load_texture(path, Type::ProductPack_00).empty());
	});
}

TEST_CASE("content bundles: a missing bundle is downloaded on request, with a new manifest after a failure")
{
	GameFolder().play([] {
		run_until(&Main::IsGamePlayable);
		ResourceID id = HabitatManager::get_definition(HabitatType::IceBlue)->WorldObjectID();
		// This is a reference to the running record, so the counts below include what is recorded
		// later.
		const auto& actions = record_actions();
		// The first pass asks for the bundle with the manifest at hand. The second lets another
		// download fail first, after which the manifest has to be fetched again before the bundle.
		for (const bool has_failed : {false, true}) {
			if (has_failed) download_test::download("unknown");
			Bundles::delete_asset_bundle(Type::Habitats_00);
			// A call that finds no bundle returns null and leaves the download to run. The second
			// call arrives while the bundle is still missing and must get the same answer.
			CHECK_FALSE(ResourceManager::create(id, nullptr));
			CHECK_FALSE(ResourceManager::create(id, nullptr));
			// Without an earlier failure the download shows progress at once. After one it must
			// still be at zero, as the new manifest comes first.
			CHECK((Bundles::get_download_progress({Type::Habitats_00, Type::Animals_00, Type::Animals_01}) >
			       0) == !has_failed);
			run_until([] { return manager().is_bundle_loaded("habitats_00"); });
			// The flag is compared as a number: 0 fetches after the first pass, 1 after the
			// second. The record covers both passes, so the 1 also means that the second pass
			// fetched only once.
			CHECK(std::ranges::count(actions, "dlc/get_manifest") == has_failed);
			CHECK(is_as_installed("habitats_00"));
			CHECK(ResourceManager::create(id, nullptr));
		}

		// An id loaded asynchronously gives null on the first call even though the bundle is
		// there. Two frames later the same call succeeds.
		id.set_IsLoadedAsync(true);
		CHECK_FALSE(ResourceManager::create(id, nullptr));
		Player::step(2);
		CHECK(ResourceManager::create(id, nullptr));
	});
}

TEST_CASE("content bundles: a start without a server restores a lost or damaged cache and shows a habitat")
{
	GameFolder folder;
	// The folder outlives each launch, so the habitat and its animal stocked here are there for
	// the later starts to visit.
	folder.play([] { habitat_test::stock(HabitatType::IceBlue, 1); });
	const std::string cache = folder.path() + "/AssetBundles/";
	const auto check_start = [] {
		cut_off_servers();
		habitat_test::visit(HabitatType::IceBlue);
		check_ice_is_shown();
		CHECK_FALSE(Bundles::IsWaitingForAssetBundle());
		for (const Bundles::Bundle& bundle : Bundles::BUNDLES) CHECK(is_as_installed(bundle.id));
	};

	REQUIRE(engine::delete_recursively(cache));
	folder.play_and_kill(check_start); // so the next start follows a crash

	// The second start meets both kinds of loss at once: the habitat files are gone, and the
	// others exist under the right name with wrong contents. Only the byte comparison in
	// is_as_installed() can tell the latter from restored files.
	for (const engine::FolderEntry& file : engine::list_folder(cache))
		REQUIRE((file.name.starts_with("habitats") ? engine::delete_recursively(cache + file.name)
		                                           : engine::replace_file(cache + file.name, "damaged")));
	folder.play(check_start);
}

TEST_CASE("content bundles: a request for an unlisted bundle fetches the manifest once, not repeatedly")
{
	GameFolder().play([] {
		run_until(&Main::IsGamePlayable);
		const std::string full = engine::load_text(DownloadManager::DefaultManifestPath()).value();
		auto manifest =
		    hadrix::DownloadManifest::parse_manifest(full, /*fail_on_validation_error=*/true).value();
		// The served manifest is the default one without animals_02, so the request below asks for
		// something that no server lists.
		std::erase_if(manifest.BundleInfoList,
		              [](const auto& bundle) { return bundle.bundle_id == "animals_02"; });
		int num_fetched = 0;
		intercept_servers([&](const engine::HttpRequest& request) {
			if (!request.url.ends_with(".json")) return serve_normally(request);
			++num_fetched;
			return engine::HttpReply{.status = 200, .body = manifest.serialize_to_json()};
		});
		// The bundle is deleted before the shortened manifest arrives, which leaves it neither
		// cached nor listed.
		Bundles::delete_asset_bundle(Type::Animals_02);
		manager().force_download_server_manifest();
		run_until_idle();

		Bundles::force_download_asset_bundle(Type::Animals_02);
		// A fixed time is used so that repeated fetching would have a chance to show. The two
		// expected fetches are the forced one above and the one that the request causes.
		run_for(2);
		CHECK(num_fetched == 2);
		CHECK_FALSE(manager().IsBusy());

		restore_servers();
		// Nobody asks for the bundle again here. A manifest that lists it once more must be enough
		// for it to arrive.
		manager().force_download_server_manifest();
		run_until([] { return manager().is_bundle_loaded("animals_02"); });
	});
}

TEST_CASE("content bundles: a damaged bundle is deleted, and downloaded again once it is unlocked")
{
	GameFolder().play([] {
		run_until([] { return manager().IsSystemReady(); }); // the cache is filled, but nothing is open yet
		for (const Bundles::Bundle& bundle : Bundles::BUNDLES) {
			std::string bytes = engine::read_file(download_test::cached(file_name(bundle.id))).value();
			// Flipping one bit in the middle keeps the name and the size, so the damage shows only
			// in the contents.
			bytes[bytes.size() / 2] ^= 1;
			download_test::put(file_name(bundle.id), bytes);
		}
		go_online();
		run_to_habitat();
		// The damaged files are gone, and none has been fetched again, because this new player has
		// not unlocked any bundle yet.
		CHECK(manager().get_cached_bundle_ids().empty());

		// Owning the habitat without an animal already unlocks two bundles, and exactly those two
		// must come back.
		habitat_test::stock(HabitatType::IceBlue, 0);
		run_until_idle();
		CHECK(manager().get_cached_bundle_ids() == download_test::Texts{"animals_00", "habitats_00"});
		habitat_test::stock(HabitatType::IceBlue, 1);
		habitat_test::visit(HabitatType::IceBlue);
		check_ice_is_shown();

		// A forced download does not wait for the unlocking, so the six other bundles return as
		// well.
		for (const Bundles::Bundle& bundle : Bundles::BUNDLES)
			Bundles::force_download_asset_bundle(bundle.type);
		run_until_idle();
		for (const Bundles::Bundle& bundle : Bundles::BUNDLES) CHECK(is_as_installed(bundle.id));
	});
}

TEST_CASE("content bundles: an outdated bundle is replaced when the game goes online, for later starts too")
{
	GameFolder folder;
	folder.play([] {
		run_until(&Main::IsGamePlayable);
		std::string text = engine::load_text(DownloadManager::DefaultManifestPath()).value();
		auto manifest =
		    hadrix::DownloadManifest::parse_manifest(text, /*fail_on_validation_error=*/true).value();
		download_test::Store& store = download_test::store;
		const hadrix::BundleVersion version = manager().AvailableBundleInfos().at("animals_02").Version;
		// Only the minor version rises, so a listed 1.4 would be followed by 1.5 under the same
		// major version 1.
		auto build = store.publish("animals_02", version.Major, version.Minor + 1,
		                           download_test::bundle_bytes("animals_02"));
		manifest.BundleInfoList.push_back({"animals_02", {{version.Major, build}}}); // the later entry counts
		bool is_answering = false;
		// The manifest and the posts are answered from the start, while the other requests are
		// refused until `is_answering` is set. The handler holds that flag by reference, so the
		// update can begin, fail for a while and then succeed.
		intercept_servers([&](const engine::HttpRequest& request) {
			if (request.url.ends_with(".json"))
				return engine::HttpReply{.status = 200, .body = manifest.serialize_to_json()};
			if (request.is_post || is_answering) return store.serve(request);
			return engine::HttpReply{.error = "Connection refused"};
		});
		manager().force_download_server_manifest();
		run_until_idle();
		// The bundle is missing although the player has not unlocked it.
		CHECK(Bundles::get_missing_asset_bundles() == Bundles::Types{Type::Animals_02});
		go_online();
		run_until([] { return manager().is_bundle_download_active("animals_02"); });
		run_for(2);
		CHECK(manager().is_bundle_loaded(
		    "animals_02")); // The old version stays while the store does not answer.
		is_answering = true;
		run_until([] { return !manager().has_new_version("animals_02"); });
		CHECK(manager().load_asset<engine::TemplateAsset>(manager().load_bundle("animals_02"), "Thing.xml"));
		restore_servers();

		// This gives the next start a bundle to restore. It must bring back animals_01 without
		// putting the installed animals_02 over the newer one.
		Bundles::delete_asset_bundle(Type::Animals_01);
	});
	folder.play([] {
		run_until(&Main::IsGamePlayable);
		CHECK(is_as_installed("animals_01"));
		CHECK(manager().load_asset<engine::TemplateAsset>("animals_02", "Thing.xml"));
	});
}
