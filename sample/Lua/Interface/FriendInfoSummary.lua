-- A player's row in a list, made of scenes/person.json: who he is, whether he is here, and whether he has said anything new.
FriendInfoSummary = Class(Mono)

local here, away = Color(0.45, 0.95, 0.6), Color(0.62, 0.56, 0.78)
local isHere, isAway, isGone = 214, 215, 216

function FriendInfoSummary.WriteState(label, player)
  label.MsgId, label.color = player.Gone and isGone or player.Here and isHere or isAway, player.Here and here or away
end

--- Fills a list's row for the player with that id.
function FriendInfoSummary.Fill(row, id)
  row.name = tostring(id)
  row:GetComponent(Host.FriendInfoSummary).luaClass:Show(People.Get(id))
end

function FriendInfoSummary:Show(player)
  Face.Show(self.transform:Find 'Face', player.Id, player.Name)
  self:Get('Name', Host.UILabel).text = player.Name
  self:Get('Motto', Host.UILabel).text = ('Lv %d  %s'):format(player.Level, player.Motto)
  self:Get('Light', Host.Sprite).color = player.Here and here or away
  FriendInfoSummary.WriteState(self:Get('State', Host.UILabel), player)
  self.transform:Find 'New'.sceneObject:SetActive(Talks.New(player.Id) > 0)
end
