// The packed bundles and their manifest match the content they are made from.
#include "app/bundle_packer.h"

#include "engine/core/content_folder.h"
#include "framework/net/downloads/download_manager.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>
#include <filesystem>

using game::BundlePacker;

TEST_CASE("bundles: content/DLC is up to date")
{
	const bool is_current = BundlePacker::pack() == BundlePacker::installed();
	CHECK_MESSAGE(is_current, "content/bundles has changed: run ./play --pack-bundles and commit the result");
}

TEST_CASE("bundles: a changed source file raises the version of its bundle only, and that of the manifest")
{
	namespace fs = std::filesystem;
	const ScratchFolder copy;
	const std::string original = engine::content_folder();
	for (const char* const folder : {"/bundles", "/DLC", "/data"})
		fs::copy(original + folder, copy.path + folder, fs::copy_options::recursive);
	engine::set_content_folder(copy.path);
	const auto manifest = [] {
		const std::string text = BundlePacker::installed().at(hadrix::DownloadManager::DefaultManifestPath());
		return hadrix::DownloadManifest::parse_manifest(text, /*fail_on_validation_error=*/true).value();
	};
	const auto before = manifest();
	const size_t num_files = BundlePacker::installed().size();
	REQUIRE(engine::replace_file(copy.path + "/bundles/animals_01/New.xml", "<box/>"));
	REQUIRE(BundlePacker::write());

	const auto after = manifest();
	CHECK(after.ManifestBaseInfo->manifest_file_version ==
	      before.ManifestBaseInfo->manifest_file_version + 1);
	CHECK(BundlePacker::installed().size() == num_files);
	for (size_t i = 0; i < after.BundleInfoList.size(); ++i) {
		const auto minor = [&](const auto& of) {
			return of.BundleInfoList.at(i).major_bundle_versions.begin()->second.Version.Minor;
		};
		CHECK(minor(after) - minor(before) == (after.BundleInfoList[i].bundle_id == "animals_01"));
	}
	engine::set_content_folder(original);
}
