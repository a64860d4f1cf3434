// Scanning, pruning and clearing the cache folder, and loading its bundles.
#include "engine/core/loop.h"
#include "engine/system/files.h"
#include "tests/framework/net/downloads/download_fixture.h"

#include <doctest/doctest.h>

using namespace download_test;
using engine::TemplateAsset;
using hadrix::DownloadManager;

TEST_CASE("bundle cache: initialization keeps the best file of each bundle, and leaves other files alone")
{
	// Versions compare as numbers, so 2.10 beats 2.9. A whole file of an older minor version
	// stays, but one of another major version or of an unknown bundle goes, whatever the case of
	// its name. The number after "part" is the index of the last chunk held: 20 bytes fit part1,
	// while part2 would need 30. The largest 32-bit index must not overflow when one is added. A
	// whole file makes a part file of its version needless, but not one of a newer version. Names
	// of any other form are left alone.
	const struct {
		Texts before;
		Texts after;
	} CASES[] = {
	    // The manifest offers version 2.3. Each file is as long as two chunks.
	    {{"a-v2.10", "a-v2.9"}, {"a-v2.10"}},
	    {{"a-v2.2"}, {"a-v2.2"}},
	    {{"a-v1.9", "gone-v1.0", "gone-V1.0-PART1"}, {}},
	    {{"a-v2.3-part0", "a-v2.3-part1"}, {"a-v2.3-part1"}},
	    {{"a-v2.3-part2"}, {}},
	    {{"a-v2.3-part2147483647"}, {}},
	    {{"a-v2.2-part1"}, {}},
	    {{"a-v2.3", "a-v2.3-part1"}, {"a-v2.3"}},
	    {{"a-v2.3", "a-v2.4-part0"}, {"a-v2.3", "a-v2.4-part0"}},
	    {{"notes.txt", "x-v1", "x-v1.0-partx", "x-v1.0.json", "x-vabc"},
	     {"notes.txt", "x-v1", "x-v1.0-partx", "x-v1.0.json", "x-vabc"}},
	};
	for (const auto& each : CASES)
		launch([&] {
			CAPTURE(each.before.front());
			// At 10 bytes a chunk, 35 bytes make four chunks, so a file of 20 bytes is an
			// unfinished download.
			store.publish("a", 2, 3, std::string(35, 'x'));
			for (const std::string& name : each.before) put(name, std::string(20, 'x'));
			start();
			CHECK(cached_files() == each.after);
		});
}

TEST_CASE("bundle cache: the download manager is not ready if the cache folder cannot be created")
{
	launch([] {
		// A plain file in the folder's place makes creating the folder fail.
		REQUIRE(engine::replace_file(DownloadManager::CacheDirectory(), "a file"));
		// Called directly, because start() would first put a manifest into the folder and would
		// clear the events afterwards.
		manager().initialize(/*purge_cached_bundles=*/false);
		download("animals_00");
		CHECK(events == Texts{"init failed", "failed animals_00 SystemNotReady"});
		CHECK(metric("CreateCacheDirectoryFailed", "Error") != "none");
	});
}

TEST_CASE("bundle cache: bundles are deleted one by one or all at once, and a failure is reported")
{
	launch([] {
		for (const std::string id : {"a", "b", "stuck"}) {
			store.publish(id, 1, 0, bundle_bytes(id));
			put(id + "-v1.0", bundle_bytes(id));
		}
		start();
		REQUIRE(manager().load_bundle("b"));
		// Done after start(), so that the manager already knows the bundle as a cached file when a
		// folder takes its place.
		engine::delete_recursively(cached("stuck-v1.0"));
		put("stuck-v1.0/inside", "a folder with a file cannot be deleted");
		CHECK(manager().delete_bundle("a"));
		// "a" is already gone, "b" is loaded, "stuck" is a folder that is not empty, and the last
		// id is empty.
		for (const char* const id : {"a", "b", "stuck", ""}) CHECK_FALSE(manager().delete_bundle(id));
		CHECK(metric("DeleteBundleError", "Name") == "stuck");
		CHECK(manager().get_cached_bundle_ids() == Texts{"b", "stuck"});

		// The result is false because "stuck" remains, yet the loaded bundle is unloaded and the
		// cleared event is still sent. No deleted event is sent for "b".
		CHECK_FALSE(manager().clear_cache(/*delete_manifest=*/false));
		CHECK(events == Texts{"deleted a", "unloaded b", "cleared"});
		CHECK_FALSE(manager().is_bundle_downloaded("b"));
		CHECK(engine::file_exists(cached("manifest.json")));
		manager().clear_cache(/*delete_manifest=*/true);
		CHECK_FALSE(engine::file_exists(cached("manifest.json")));
	});
}

TEST_CASE("bundle cache: a loaded bundle keeps its file until it is unloaded or a new major version exists")
{
	launch([] {
		for (const std::string id : {"newer", "outdated", "withdrawn"}) {
			store.publish(id, 1, 0, bundle_bytes(id));
			put(id + "-v1.0", bundle_bytes(id));
		}
		start();
		for (const std::string& id : manager().get_cached_bundle_ids()) REQUIRE(manager().load_bundle(id));
		// Held across the manifest change, to show that dropping the outdated bundle does not
		// release assets still in use.
		const auto kept = manager().load_asset<TemplateAsset>("outdated", "Thing.xml");
		put("newer-v1.1", bundle_bytes("newer"));
		store.publish("outdated", 2, 0, "two");
		store.withdraw("withdrawn");
		manager().force_download_server_manifest();
		run_until_idle();
		// Version 1.0 of "newer" and the withdrawn bundle stay because they are loaded. "outdated"
		// is loaded too, but its new major version makes the manager unload it and delete its file
		// at once.
		CHECK(cached_files() == Texts{"newer-v1.0", "newer-v1.1", "withdrawn-v1.0"});
		CHECK_FALSE(manager().is_bundle_loaded("outdated"));
		CHECK_FALSE(kept->is_released());

		// The file that was superseded while in use is deleted by the unloading itself.
		manager().unload_bundle("newer", /*unload_all_loaded_objects=*/true);
		CHECK(cached_files() == Texts{"newer-v1.1", "withdrawn-v1.0"});
		manager().unload_bundle("withdrawn", /*unload_all_loaded_objects=*/true);
		CHECK(cached_files() == Texts{"newer-v1.1"});
		// The forced unloading of "outdated" sends no event.
		CHECK(events == Texts{"manifest", "unloaded newer", "unloaded withdrawn"});
	});
}

TEST_CASE("bundle loading: a file with a wrong checksum is deleted, but older minor versions are not checked")
{
	launch([] {
		for (const std::string id : {"at_once", "later", "older"}) store.publish(id, 3, 2, bundle_bytes(id));
		// A different template gives different bytes, so the checksum no longer matches the one in
		// the manifest.
		put("at_once-v3.2", bundle_bytes("at_once", "<row/>"));
		put("later-v3.2", bundle_bytes("later", "<row/>"));
		put("older-v3.1", bundle_bytes("older", "<row/>"));
		start();
		CHECK(manager().has_new_version("older"));
		// The manifest has the checksum of 3.2 only, so there is nothing to compare version 3.1
		// with.
		CHECK(manager().load_bundle("older"));
		CHECK_FALSE(manager().load_bundle("at_once"));
		CHECK(metric("LoadFailed", "Name") == "at_once");
		manager().load_bundle_async("later");
		manager().load_bundle_async("at_once");
		run_for(0.1);
		// "at_once" was requested twice but is reported as not loaded only once.
		CHECK(events == Texts{"not loaded at_once", "not loaded later"});
		CHECK(metric("LoadAsyncFailed", "Type") == "3.2");
		CHECK(cached_files() == Texts{"older-v3.1"});
		CHECK(manager().get_cached_bundle_ids() == Texts{"older"});
	});
}

TEST_CASE("bundle loading: an asynchronous load happens once, and its assets can be instantiated")
{
	launch([] {
		store.publish(
		    "a", 1, 0,
		    bundle_bytes(
		        "a", R"(<template><part name="Pair"><box><box repeat="2"/></box></part><box/></template>)"));
		start();
		manager().download_bundle("a", /*wifi_only=*/false, /*auto_resume=*/false, /*auto_load=*/true, 0);
		run_until_idle();
		// The bundle was downloaded with automatic loading, so neither this request nor the next
		// may lead to a second "loaded a".
		manager().load_bundle_async("a");
		CHECK_FALSE(manager().load_bundle("a"));
		run_for(0.1);
		CHECK(events == Texts{"start a", "downloaded a", "loaded a"});

		std::shared_ptr<const TemplateAsset> pair;
		// The name between "#" and the extension picks one part of the template, here "Pair" in
		// Thing.xml. Its repeat of 2 gives the two children counted below.
		manager().load_asset_async<TemplateAsset>(
		    "a", "Thing#Pair.xml", [&](const std::string& bundle, const std::string&, auto asset) {
			    CHECK(bundle == "a");
			    pair = asset;
		    });
		run_until([&] { return pair != nullptr; }, 1);
		CHECK(pair->instantiate(engine::Loop::current().root()).children().size() == 2);
		// A part that does not exist and an asset of the wrong type both give null.
		CHECK_FALSE(manager().load_asset<TemplateAsset>("a", "Thing#Other.xml"));
		CHECK_FALSE(manager().load_asset<engine::TextureAsset>("a", "Thing.xml"));
		manager().unload_bundle("a", /*unload_all_loaded_objects=*/true);
		// The pointer itself stays valid after the unloading, but the asset it points to is marked
		// as released.
		CHECK(pair->is_released());
		CHECK_FALSE(manager().load_asset<TemplateAsset>("a", "Thing.xml"));
	});
}
