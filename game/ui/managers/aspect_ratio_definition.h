// Anchor offsets for one aspect ratio of the screen.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/aspect_ratio.h"

#include <vector>

namespace engine {
class UIAnchor;
}

namespace game {

class AspectRatioDefinition : public DefinitionBase {
	RECORD(AspectRatioDefinition, DefinitionBase)
	FIELDS(m_aspect_ratio, m_anchors, m_anchor_offsets_default, m_anchor_offsets_banners)

	game::AspectRatio AspectRatio() const { return m_aspect_ratio; }
	// The anchors and their vertical offsets, as fractions of the view's height, without and with a banner.
	const std::vector<engine::Ref<engine::UIAnchor>>& Anchors() const { return m_anchors; }
	const std::vector<float>& AnchorOffsetsDefault() const { return m_anchor_offsets_default; }
	const std::vector<float>& AnchorOffsetsBanners() const { return m_anchor_offsets_banners; }
	int32_t SortOrder() const override { return int32_t(m_aspect_ratio); }
	std::string DisplayName() const override { return std::string(engine::name_of(m_aspect_ratio)); }

private:
	game::AspectRatio m_aspect_ratio = game::AspectRatio::Ratio_9_16;
	std::vector<engine::Ref<engine::UIAnchor>> m_anchors;
	std::vector<float> m_anchor_offsets_default;
	std::vector<float> m_anchor_offsets_banners;
};

} // namespace game
