// Screenshot sample of the prompt for missing content.
#include "app/samples.h"
#include "game/ui/downloads/popup_asset_bundle.h"

namespace game {

static Arguments missing_sceneries()
{
	Sample::start_ads(); // Offline, the prompt only asks for a connection.
	AssetBundleManager::delete_asset_bundle(AssetBundleType::Habitats_02); // no other sample shows them
	return {AssetBundleType::Habitats_02};
}
static const Sample s_asset_bundle{PopupAssetBundle::CLASS_NAME, &missing_sceneries};

} // namespace game
