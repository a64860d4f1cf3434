// The members of an enumeration as a list.
#pragma once

#include "game/enums/asset_bundle_type.h"
#include "game/enums/currency_type.h"

namespace game::EnumList {

// Returns all enumerators in value order, so Invalid comes first: EnumList::all<Rarity>().
template<engine::NamedEnum E> const std::vector<E>& all()
{
	static const std::vector<E> values = [] {
		std::vector<E> found;
		for (const auto& member : engine::members_of<E>()) found.push_back(E(member.value));
		return found;
	}();
	return values;
}

inline constexpr AssetBundleType ASSET_BUNDLE_TYPE_ANIMAL[] = {
    AssetBundleType::Animals_00, AssetBundleType::Animals_01, AssetBundleType::Animals_02};
inline constexpr AssetBundleType ASSET_BUNDLE_TYPE_HABITAT[] = {
    AssetBundleType::Habitats_00, AssetBundleType::Habitats_01, AssetBundleType::Habitats_02};
// The buckets of premium currency, in the order in which a price is taken from them.
inline constexpr CurrencyType CURRENCY_TYPE_PREMIUM[] = {
    CurrencyType::PremiumVideo, CurrencyType::PremiumTapjoy, CurrencyType::PremiumIAP, CurrencyType::Premium};

} // namespace game::EnumList
