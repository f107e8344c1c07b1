// The shops and the cart.
#include "engine/binding/while_there.h"
#include "foundation/switches/game_enums.h"
#include "luahost/script_class.h"
#include "screens/categories.h"
#include "ui/input/ui_input.h"

namespace dance {

/// One line of the cart. The input field beside it tells it when the player starts and stops typing.
class ShoppingCartEvent : public LuaBehaviour {
  CLASS(ShoppingCartEvent, LuaBehaviour)
 public:
  void Start() override {
    HOTFIX(Start);
    // Looks for the input field on this same object. Without one nothing is subscribed, and
    // OnInputFocus runs only if something else calls it.
    if (auto* field = owner().component<UIInput>()) field->onFocus = UIInput::OnFocus::to<&Self::OnInputFocus>(this);
  }
  // The script function receives only its own environment, so neither the focus state nor the text
  // reaches it through this call. Gaining and losing focus therefore look the same to it. When the
  // script has no such function, nothing happens.
  void OnInputFocus(bool bIsSelect, std::u16string input) {
    HOTFIX(OnInputFocus, bIsSelect, input);
    if (luaOnInputFocus) luaOnInputFocus(scriptEnv);
  }
  // Returns the name of the object two levels up: for an Input inside a Row inside Line3 the
  // answer is "Line3". If the parent or the grandparent is missing, the answer is an empty string.
  std::string GetGameObjName() {
    HOTFIX(GetGameObjName);
    auto* above = owner().parent() ? owner().parent()->parent() : nullptr;
    return above ? above->get_name() : "";
  }

 protected:
  // The base sets up its own functions first, then the script's OnInputFocus is bound to the
  // reference that the C++ method of the same name calls.
  void InitLuaFunc() override { HOTFIX(InitLuaFunc); Super::InitLuaFunc(); bind(luaOnInputFocus, "OnInputFocus"); }
  // Letting go of the function here means that a focus event arriving after disposal finds an
  // empty reference and does nothing.
  void Dispose() override { HOTFIX(Dispose); Super::Dispose(); luaOnInputFocus = {}; }

 private:
  LuaFuncParamLuaTable1 luaOnInputFocus;
};
MemberList ShoppingCartEvent::members() {
  Member focus = METHOD(OnInputFocus);
  // The replacement has to happen before the list below is built, because the list takes its own
  // copy of the member.
  focus.call = thunks::whileThere<&Self::OnInputFocus>;
  return {METHOD(Start), BASE_CALL(Start), focus, METHOD(GetGameObjName), HIDDEN_FIELD(luaOnInputFocus),
          HIDDEN(InitLuaFunc), BASE_CALL(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(Dispose)};
}

// Connects the shop screens with their scripts. The Get hooks of ShopMainUIEvent answer straight
// from the fields they name, so a renamed field must be renamed in its hook as well.
// BisSameTimeType answers with the constant false. Handlers marked passesNothing accept an
// argument from the sender but do not hand it on: OnMovePage takes an int that its script never
// receives. In BuyMallItemScript the handler OnBuyImm calls a script function with a different
// name, OnBuyImmv. ShopSliderEvent and SimpleMallItemSummary declare nothing beyond their names.
static const ScriptClass shopScreens[] = {
    {.name = "ShopMainUIEvent",
     .fields = {{"ListSelectIndex", -1}, {"mbUpShowDetail", false}, {"mSortIndexByLabelName", 0}, {"mSort", EShopSort::Default},
                {"mLv1", EFirstCategory::Diamond}, {"mLv2", ESecondCategory::ALL}, {"mLv3", EThirdCategory::ALL}},
     .handlers = {allHidden("OnBuyImm", "OnCloseScoreTip", "OnCloseScoreBind", "OnCloseScoreExchange", "OnExchangeScore",
                            "OnExchangeTip", "OnBindScoreMail", "OnOrderInfo", "OnEffectPreview", "OnOneKeyBuy", "OnClickLv1",
                            "OnClickLv2", "OnClickLv3", "OnClickSort", "OnReturnLv2", "OnAll", "OnSex", "OnReset", "OnSexLimit",
                            "OnResetLimit", "OnFontanadiTrevi", "OnDonate", "OnShoppingCart", "OnWardrobe", "OnRecharge",
                            "OnAdd", "OnGoto"),
                  hidden("OnMovePage").takes(Arg::Int).passesNothing()},
     .hooks = {hook("GetmSortIndexByLabelName").answersField("mSortIndexByLabelName"), hook("GetmSort").answersField("mSort"),
               hook("GetmLv1").answersField("mLv1"), hook("GetmLv2").answersField("mLv2"),
               hook("GetmLv3").answersField("mLv3")}},
    {.name = "ShoppingCartEvent", .base = extends<ShoppingCartEvent>(),
     .fields = {hidden("addCountHnadle", 0), hidden("decCountHnadle", 0)},
     .handlers = {allHidden("OnCloseShoppingCart", "OnDeleteShoppingCartItem", "OnShoppingCartBuy", "OnShoppingCartBuyEgg",
                            "OnShoppingCartBuyLuckyCoin", "OnSelect", "OnAddPress", "OnAddRelease", "OnDecPress",
                            "OnDecRelease", "OnAddCount", "OnAddDiscount", "OnDelDiscount", "OnAddCashCoupon",
                            "OnDelCashCoupon", "OnDecCount", "OnSelectExprienceTime", "OnSelectShortTime", "OnSelectMidTime",
                            "OnSelectLongTime", "OnAllGiftClick"),
                  hidden("AddCountHandle").takes(Arg::Any).passesNothing(),
                  hidden("DecCountHandle").takes(Arg::Any).passesNothing(),
                  hidden("OnInputChanged").takes(Arg::Any).passesNothing()},
     .hooks = {hook("BisSameTimeType").answers(false)}},
    {.name = "BuyMallItemScript",
     .handlers = {allHidden("OnClose", "OnBuy", "OnClickRenew7", "OnClickRenew30", "OnClickRenewForever"),
                  hidden("OnBuyImm").calls("OnBuyImmv")}},
    {.name = "ScoreShopEvent",
     .handlers = {allHidden("OnBindMail", "OnGetCode", "OnExchange", "OnModify", "OnGetExchangeCode", "OnCloseOrderInfo")}},
    {.name = "LimitBuyUIEvent",
     .fields = {{"mbUpShowDetail", false}, {"mActivityId", 0}, {"nActivityIndex", 0}},
     .hooks = {"OnShowDetail", "OnHideDetail", "OnActivityItemClick", "OpenLimitBuyUI", "OnBuyItem", "OnSelect"}},
    {.name = "ExclusiveShopUIEvent", .handlers = {hidden("OnMovePage").takes(Arg::Any)}},
    {"ShopSliderEvent"},
    {"SimpleMallItemSummary"},
};

}  // namespace dance
