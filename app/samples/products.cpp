// Screenshot samples of the product widgets and the shop's rows. Products that the game does not sell are
// made up.
#include "app/samples.h"
#include "engine/objects/scene_object.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/widget_egg_menu.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_source.h"
#include "game/enums/egg_type.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/ui/widget_product_animal_gacha.h"
#include "game/events/gacha/ui/widget_product_token_gacha.h"
#include "game/quests/product_quest_refresh.h"
#include "game/quests/product_quest_skip.h"
#include "game/quests/quest_manager.h"
#include "game/quests/ui/popup_quest_info.h"
#include "game/quests/ui/widget_product_quest.h"
#include "game/quests/ui/widget_quest_display.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/animals/product_egg_hybrid.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/product_base.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/shop/ui/products/widget_product_animal.h"
#include "game/shop/ui/products/widget_product_base.h"
#include "game/shop/ui/products/widget_product_blob.h"
#include "game/shop/ui/products/widget_product_candy.h"
#include "game/shop/ui/products/widget_product_currency_soft.h"
#include "game/shop/ui/products/widget_product_currency_soft_exchange.h"
#include "game/shop/ui/products/widget_product_currency_treat.h"
#include "game/shop/ui/products/widget_product_egg.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/shop/ui/products/widget_product_reward_bundle.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/shop/ui/screen/widget_scrollable_shop.h"
#include "game/shop/ui/screen/widget_shop_row.h"
#include "game/shop/ui/screen/widget_shop_row_offerwall.h"
#include "game/shop/ui/screen/widget_shop_row_pack.h"
#include "game/shop/ui/screen/widget_shop_row_video.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

using engine::SceneObject;

// Fills the product widgets and shop rows, first making up products for the catalogue. author()
// creates a product and lists it, field() sets its members by name, and ProductManager::setup()
// runs after the last of them. The fill functions then look a product up and hand it to the
// widget. Some samples borrow the arguments of another class through Sample::arguments_of(). Rows
// that the shop lists are shown in the shop itself, scrolled to their category.
template<class T> static T& field(ProductBase& product, const char* name)
{
	// The field is looked up by name at run time, so the compiler does not notice when a member is
	// renamed or changes type; name and T must be kept in step with the product class. The result
	// refers to the member itself, so assigning to it changes the product.
	return engine::find_field(product, name).as<T>();
}

// Adds a product to the catalogue, to that list among others. ProductManager::setup() must follow.
template<class T> static T& author(const char* list, double gems)
{
	const std::string key(T::CLASS_NAME);
	T& product = ProductManager::SceneObject()->add_child(key).add<T>();
	field<std::string>(product, "save_key_base") = key + "::";
	field<CurrencyDelta>(product, "price") = {CurrencyType::Premium, gems, CurrencySource::Debug};
	// The lists hold pointers. The product itself belongs to the child object added above, so it
	// outlives this call.
	for (const char* const name : {"products", "products_standard", list})
		engine::find_field(*ProductManager::Data(), name)
		    .as<ProductManager::Products>()
		    .emplace_back(&product);
	return product;
}

static Arguments stocked_shop()
{
	// The level is set before the shop's arguments are asked for, so that anything depending on it
	// sees level 15.
	PlayerManager::set_Level(15);
	return Sample::arguments_of(std::string(ScreenShop::CLASS_NAME));
}

// ---- Products

static Arguments every_kind_of_product()
{
	// Called for its effect on the game; the shop's arguments are dropped.
	stocked_shop();
	CurrencyManager::set_amount(CurrencyType::Premium, 500, CurrencySource::Debug);
	// The second argument is the price in Premium, so this candy is listed at 7.
	author<ProductCandy>("products_candy", 7);
	author<ProductEggAccelerate>("products_egg_accelerate", 20);
	author<ProductEggHybrid>("products_standard", 200);
	author<ProductQuestRefresh>("products_quest_refresh", 15);
	author<ProductQuestSkip>("products_quest_skip", 20);
	// author() returns the new product, so a field that only this class has can be set in the same
	// statement.
	field<EggType>(author<ProductEgg>("products_egg", 40), "egg_type") = EggType::Basic_01_05;
	field<TierType>(author<ProductRewardBundle>("products_reward", 60), "tier_type") = TierType::Silver;
	field<CurrencyDelta>(author<ProductCurrencyTreat>("products_currency_treat", 30),
	                     "currency_delta") = {CurrencyType::Treat, 25, CurrencySource::Debug};
	// Sprite, tier and currency all name silver, so that the picture matches the five tokens on
	// sale.
	auto& tickets = author<ProductTokenGacha>("products_token_gacha", 120);
	field<std::string>(tickets, "sprite_name") = "ticket_silver";
	field<TierType>(tickets, "tier_type") = TierType::Silver;
	field<CurrencyDelta>(tickets, "currency_delta") = {CurrencyType::TokenGachaSilver, 5,
	                                                   CurrencySource::Debug};
	ProductManager::setup();
	return {};
}

// Gives the widget the first product that it can show.
static void first_product(SceneObject& piece)
{
	WidgetProductBase& widget = *piece.get<WidgetProductBase>();
	// The widget judges the products itself through is_product_valid(), which lets one function
	// serve nine classes. A class added to that list needs a product in the catalogue that it
	// accepts.
	widget.populate(ProductManager::find<ProductBase>(
	    [&](const ProductBase& product) { return widget.is_product_valid(&product); }));
}

static const SampleOfEach<WidgetProductAnimal, WidgetProductAnimalGacha, WidgetProductCurrencyPremium,
                          WidgetProductCurrencySoft, WidgetProductCurrencyTreat, WidgetProductEgg,
                          WidgetProductEggHybrid, WidgetProductRewardBundle, WidgetProductTokenGacha>
    s_products{&every_kind_of_product, &first_product};

// Asks for the token gacha product by its class instead of taking the first one that the widget
// accepts, so the picture does not depend on the order of the whole catalogue.
static const Sample s_blob{WidgetProductBlob::CLASS_NAME, &every_kind_of_product, [](SceneObject& piece) {
	                           piece.get<WidgetProductBlob>()->populate(
	                               ProductManager::get_first<ProductTokenGacha>());
                           }};

static const Sample s_candy{WidgetProductCandy::CLASS_NAME, &every_kind_of_product, [](SceneObject& piece) {
	                            ProductCandy* const product = ProductManager::get_first<ProductCandy>();
	                            // Must come before populate(), so that the widget is filled from a
	                            // product already priced for candy definition 3.
	                            product->set_price(CandyManager::get_definition(3));
	                            piece.get<WidgetProductCandy>()->populate(product);
                            }};

// The exchange is not among the products made up above, so the stocked shop is enough and the
// product comes from the game's own catalogue.
static const Sample s_exchange{
    WidgetProductCurrencySoftExchange::CLASS_NAME, &stocked_shop, [](SceneObject& piece) {
	    piece.get<WidgetProductCurrencySoftExchange>()->populate(
	        ProductManager::get_first<ProductCurrencySoftExchange>(), /*shortfall=*/1250);
    }};

static const Sample s_egg_menu{WidgetEggMenu::CLASS_NAME, &every_kind_of_product, [](SceneObject& piece) {
	                               const Ptr<Egg> egg =
	                                   BoardManager::create_egg(EggType::Basic_01_03, EggSource::Debug);
	                               // Incubation starts before the menu is filled, so that the menu
	                               // is given an egg already under way.
	                               egg->start_incubation();
	                               piece.get<WidgetEggMenu>()->populate(egg);
                               }};

static Arguments running_quest()
{
	// Puts the skip and refresh products in the catalogue before the quest popup's arguments are
	// made; those arguments are then passed on for the widgets.
	every_kind_of_product();
	return Sample::arguments_of(std::string(PopupQuestInfo::CLASS_NAME));
}
static const Sample s_quest_skip{WidgetProductQuestSkip::CLASS_NAME, &running_quest, [](SceneObject& piece) {
	                                 // Index 0 is the first active quest; the refresh sample below
	                                 // uses index 1, the second place.
	                                 piece.get<WidgetProductQuestSkip>()->populate(
	                                     QuestManager::get_quest_active(0));
                                 }};
static const Sample s_quest_refresh{
    WidgetProductQuestRefresh::CLASS_NAME, &running_quest,
    [](SceneObject& piece) { piece.get<WidgetProductQuestRefresh>()->populate(/*index=*/1); }};
static const Sample s_quest_slots{WidgetQuestDisplay::CLASS_NAME, &running_quest,
                                  [](SceneObject& piece) { piece.get<WidgetQuestDisplay>()->show(); }};

// ---- Rows, in the shop

template<ShopCategory Category> static Arguments shop_at()
{
	stocked_shop();
	// Connects the ads before the shop opens, so that videos and the offerwall can already be had
	// when the shop sets up its rows.
	Sample::start_ads();
	ScreenManager::show<ScreenShop>({UISource::DebugMenu});
	// Gives the shop a second of game time to open and lay out its rows before it is scrolled to
	// one of them.
	Sample::run_for(1);
	ScreenManager::get<ScreenShop>()->snap_to_data(Category);
	return {};
}

// Sample takes a plain function pointer, which a capturing lambda cannot become. With the category
// as a template parameter, each row gets a function of its own. There is no fill function here, so
// shop_at() has to bring the row into view.
static const Sample s_rows[] = {
    {WidgetShopRowAnimal::CLASS_NAME, &shop_at<ShopCategory::Animal_00>},
    {WidgetShopRowCurrencyPremium::CLASS_NAME, &shop_at<ShopCategory::CurrencyPremium_00>},
    {WidgetShopRowCurrencySoft::CLASS_NAME, &shop_at<ShopCategory::CurrencySoft_01>},
    {WidgetShopRowOfferwall::CLASS_NAME, &shop_at<ShopCategory::Offerwall>},
    {WidgetShopRowVideo::CLASS_NAME, &shop_at<ShopCategory::Video>},
    {WidgetShopFooter::CLASS_NAME, &shop_at<ShopCategory::Footer>},
};

// ---- Rows that the shop does not list

static Arguments offered_pack() { return Sample::arguments_of(std::string(PopupProductPack::CLASS_NAME)); }
// The pack is looked up in the fill function, which runs after offered_pack() has made the popup's
// arguments. populate() takes a list, hence the inner braces around a single product.
static const Sample s_pack_row{WidgetShopRowPack::CLASS_NAME, &offered_pack, [](SceneObject& piece) {
	                               piece.get<WidgetShopRow>()->populate(
	                                   {ProductManager::get_active_product_pack()});
                               }};

// Both rows show the one reward bundle that every_kind_of_product() makes up, so get_first()
// relies on that function having run.
static const SampleOfEach<WidgetShopRow, WidgetShopRowRewardBundle> s_crate_rows{
    &every_kind_of_product, [](SceneObject& piece) {
	    piece.get<WidgetShopRow>()->populate({ProductManager::get_first<ProductRewardBundle>()});
    }};

} // namespace game
