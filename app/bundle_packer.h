// Builds the content bundles and their manifest from the content folder: tallowick --pack-bundles.
#pragma once

#include <cstddef>
#include <map>
#include <string>

namespace game {

// Each folder in content/bundles is the source of one bundle. A file's path below it, after "Assets/DLC/", is
// the asset's name; "Name.sprite" holds a <sprite> element and becomes the texture "Name.png". The results
// lie in content/DLC and are committed, because the next version numbers follow from them: a bundle whose
// bytes change gets the next minor version, and the manifest the next number.
class BundlePacker {
public:
	static constexpr const char* SOURCE_FOLDER = "bundles";
	static constexpr size_t CHUNK_BYTES = 2048;
	using Files = std::map<std::string, std::string>; // contents by path in the content folder

	static Files pack();      // what content/DLC should hold
	static Files installed(); // what it holds now; a test fails when the two differ
	static bool write();      // brings content/DLC up to date; returns false if a file cannot be written
};

} // namespace game
