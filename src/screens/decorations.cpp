// The decorations of VIP players' names, pictures and rooms, and the name plates above the dancers.
#include "foundation/protocol_enums.h"
#include "luahost/script_class.h"
#include "ui/text/label/ui_label.h"
#include "widgets/sprites/sprite.h"

namespace dance {

ENUM(EPlayerTitleType,
    Free, OneLine, TowLine, OneLineRight, OnlyTagCenter, TowLineFixed, OneLineCenter, TowLineCenter, StateTowLine,
    OneLineVipFree, Max);
ENUM(EVMIP_PAGE_TYPE, VMIP, CLUB, VIPLIVENESS, SETTINGS, MAX);
ENUM(EVMIP_CHILDPAGE_TYPE, SETTINGS_1, SETTINGS_2, SETTINGS_3, VIPLIVENESS_1, VIPLIVENESS_2, MAX);
ENUM(EVMIP_AWARDBAG_TYPE, VMIP);

class VMIPEvent : public LuaBehaviour {
  CLASS(VMIPEvent, LuaBehaviour)
 public:
  int get_Param() { HOTFIX(get_Param); return m_iParam; }
  void set_Param(int value) { HOTFIX(set_Param, value); m_iParam = value; }

 private:
  int m_iParam = 0;
};
MemberList VMIPEvent::members() { return {PROPERTY(Param), HIDDEN_FIELD(m_iParam)}; }

class VipHeadIcon : public LuaBehaviour {
  CLASS(VipHeadIcon, LuaBehaviour)
 public:
  void Reset(int iResId) { HOTFIX(Reset, iResId); }
};
MemberList VipHeadIcon::members() { return {METHOD(Reset, -1)}; }

/// Which decoration a line of the settings stands for.
class SysSettingsVipEvent : public Component {
  CLASS(SysSettingsVipEvent, Component)
 public:
  SysSettingsVipEvent() { HOTFIX_NEW(); }
  int get_ID() { HOTFIX(get_ID); return m_iId; }
  void set_ID(int value) { HOTFIX(set_ID, value); m_iId = value; }
  MusicCodec::FashionSubType get_Style() { HOTFIX(get_Style); return m_eStyle; }
  void set_Style(MusicCodec::FashionSubType value) { HOTFIX(set_Style, value); m_eStyle = value; }

 private:
  int m_iId = 0;
  MusicCodec::FashionSubType m_eStyle{};
};
MEMBERS(SysSettingsVipEvent) {
  return {PROPERTY(ID), PROPERTY(Style), DESIGNED_FIELD(m_iId), DESIGNED_FIELD(m_eStyle), HOST_CONSTRUCTOR};
}

static const ScriptClass decorationScreens[] = {
    {.name = "VipName", .fields = {{"TargetLabel", Handle<SceneObject>()}}, .hooks = {"Reset"}},
    {.name = "VipHeadIcon", .base = extends<VipHeadIcon>(), .fields = {{"TargetFore", Handle<SceneObject>()}}},
    {.name = "VipChatFacade", .fields = {{"TargetBackground", Handle<SceneObject>()}}, .hooks = {"Reset"}},
    {.name = "VipChatFontColor", .fields = {{"TargetLabel", Handle<SceneObject>()}, hidden("m_iResId", 0)}},
    {.name = "VipInviteRoom", .fields = {{"TargetBack", Handle<SceneObject>()}}},
    {.name = "VipBusinessCard", .script = nullptr},
    {.name = "VipBusinessCardEff", .script = nullptr},
    {.name = "VMIPEvent", .base = extends<VMIPEvent>(),
     .fields = {{"Type", EVMIP_AWARDBAG_TYPE::VMIP}},
     .hooks = {"Open", "OpenRechargeUI"}},
    {.name = "VMIPBtnLstEvent", .fields = {{"Lvl1", EVMIP_PAGE_TYPE::VMIP}, {"Lvl2", EVMIP_CHILDPAGE_TYPE::SETTINGS_1}}},
    {.name = "UIPlayerTitle", .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"Type", EPlayerTitleType::OneLine}, {"sprState", Handle<Sprite>()}, {"sprVipLevel", Handle<Sprite>()},
                {"sprSex", Handle<Sprite>()}, {"labName", Handle<UILabel>()}, {"TagGroup", Handle<SceneObject>()},
                {"labTag", Handle<UILabel>()}, {"sprTagBack", Handle<Sprite>()}, {"labGuild", Handle<UILabel>()},
                {"setPos", false}, {"setSize", false}},
     .hooks = {hook("GetType").answersField("Type")}},
};

}  // namespace dance
