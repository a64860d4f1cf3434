// Maps reward, candy, offerwall and video sources to the sources recorded for currency, animals and eggs.
#pragma once

#include <cstdint>

namespace game {

enum class AnimalSource : int32_t;
enum class CandySource : int32_t;
enum class CurrencySource : int32_t;
enum class CurrencyType : int32_t;
enum class EggSource : int32_t;
enum class IncentType : int32_t;
enum class RewardSource : int32_t;

namespace EnumHelper {

bool is_iron_source(IncentType incent_type);
bool is_tapjoy(IncentType incent_type);
bool is_offerwall(IncentType incent_type);
bool is_video(IncentType incent_type); // excludes the VIP club's video
bool is_tutorial(IncentType incent_type);

IncentType get_incent_type(CurrencySource source);
CurrencySource get_currency_source(IncentType incent_type);
CurrencyType get_currency_type(IncentType incent_type); // the currency it pays

CurrencySource get_currency_source(RewardSource reward_source);
AnimalSource get_animal_source(RewardSource reward_source);
EggSource get_egg_source(RewardSource reward_source);
bool is_video(RewardSource reward_source);

CurrencySource get_currency_source(CandySource candy_source);
bool is_tutorial(CandySource candy_source);
bool is_tutorial(EggSource egg_source);

} // namespace EnumHelper
} // namespace game
