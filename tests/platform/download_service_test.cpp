// The content network of the servers' stand-in, and its settings.
#include "engine/content/resources.h"
#include "engine/core/content_folder.h"
#include "platform/servers/servers.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

TEST_CASE("content network: published chunks are served, and any other path gives 404")
{
	const ScratchFolder folder;
	const platform::Servers servers(folder.path);
	const auto status = [&](const std::string& path) {
		return servers.serve({.url = "https://content.stand-in" + path}).status;
	};
	const std::string path = engine::content_files("DLC/tallowick/bundles").at(0);
	const std::string file = path.substr(path.rfind('/') + 1);
	const std::string store = "/v1/tallowick/android/", chunks = store + "bundles/animals_00/" + file;
	CHECK(status(chunks + "-part0") == 200);
	for (const std::string& other :
	     {chunks, chunks + "-part99", chunks + "-part-1", store + "manifest-v0.json",
	      store + "bundles/../../../data/Servers.json", store + "bundles/" + file,
	      "/v1/../android/bundles/animals_00/" + file + "-part0", std::string("/")}) {
		CAPTURE(other);
		CHECK(status(other) == 404);
	}
}

TEST_CASE("the servers' stand-in starts with damaged settings, and refuses the calls")
{
	const ScratchFolder folder;
	REQUIRE(engine::create_folders(folder.path + "/data"));
	REQUIRE(engine::replace_file(folder.path + "/data/Servers.json", "{\"app_id\": \"tallow"));
	const std::string whole = engine::content_folder();
	engine::set_content_folder(folder.path);
	const platform::Servers servers(folder.path);
	engine::set_content_folder(whole);
	const std::string url = "https://core.stand-in/core?app_id=tallowick-android";
	CHECK(servers.serve({.url = url, .is_post = true}).body.find("Unknown app id.") != std::string::npos);
}
