// Maps game values to sprite names. Returns an empty string for a value that has no icon.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game {

enum class AnimalCategory : int32_t;
enum class AnimalType : int32_t;
enum class CandyBoxType : int32_t;
enum class CurrencyType : int32_t;
enum class Difficulty : int32_t;
enum class PerkType : int32_t;
enum class Rarity : int32_t;
enum class SystemType : int32_t;
enum class TierType : int32_t;

class SpriteHelper {
public:
	static std::string get_sprite_name(AnimalCategory animal_category);
	static std::string get_sprite_name(CandyBoxType candy_box_type);
	static std::string get_sprite_name(CurrencyType currency_type);
	static std::string get_sprite_name(Difficulty difficulty);
	static std::string get_sprite_name(PerkType perk_type);
	static std::string get_sprite_name(SystemType system_type);
	static std::string get_sprite_name_currency_soft(double seconds); // the amount in seconds of profit
	static std::string get_sprite_name_variant(AnimalType animal_type);

	// "Prefix_03", "Prefix_Small_03" or, with the member's name, "Prefix_Rare".
	static std::string get_sprite_name(Rarity rarity, std::string_view prefix, bool is_small,
	                                   bool is_suffix_string);
	static std::string get_sprite_name(TierType tier_type, std::string_view prefix, bool is_small,
	                                   bool is_suffix_string);
	static std::string get_sprite_name(bool is_small, std::string_view prefix, std::string_view suffix);
	static std::string get_suffix(Rarity rarity, bool is_string);
	static std::string get_suffix(TierType tier_type, bool is_string);
};

} // namespace game
