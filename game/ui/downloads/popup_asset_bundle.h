// Offers to download the content bundles that the player needs.
#pragma once

#include "game/enums/ui_source.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

#include <optional>

namespace game {

class WidgetAssetBundle;

// Covers the bundles given as arguments, or else all missing ones. Dismisses itself once they are downloaded.
class PopupAssetBundle : public PopupBase {
	COMPONENT(PopupAssetBundle, PopupBase)
	FIELDS(m_widget_asset_bundle)

	using Type = AssetBundleManager::Type;
	using Types = AssetBundleManager::Types;
	static bool& IsPending() { return PendingPopups::flag<PopupAssetBundle>(); }
	static void show_for(const Types& types, UISource source);
	static bool show_if_pending(UISource source); // not shown while a download is running

	UISource UISourceDismiss() const override { return UISource::PopupAssetBundleButtonDismiss; }
	void show(const Arguments& arguments) override;
	void refresh() override;

protected:
	void on_show_start() override;
	void add_listeners() override;

private:
	void invoke_show(Type type, const std::optional<Types>& types, const Arguments& arguments);
	void dismiss_if_downloaded();

	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
	engine::Ref<WidgetAssetBundle> m_widget_asset_bundle;
	Types m_asset_bundle_types;
};

} // namespace game
