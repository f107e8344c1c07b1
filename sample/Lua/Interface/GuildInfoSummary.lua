-- The row of a guild, made of scenes/guildrow.json: its figures, and a button to join or to leave.
GuildInfoSummary = Class(Mono)

local Row = Host.GuildInfoSummary

function GuildInfoSummary:Awake() self.component:InitCtrl() end

function GuildInfoSummary:Show(guild, own)
  local row = self.component
  self:Write('GroupName', guild.Name, 330)
  row:SetGuildLevel(guild.Level)
  row:SetMemberCount(guild.Count, guild.Room)
  row:SetNotice(guild.Leader)
  row.objApplyBtn:SetActive(guild.Id ~= own)
  Controls.Replace(row.objNotApplyBtn, guild.Id == own)
  row.objSelectedBg:SetActive(guild.Id == Row.LastSelectGuildId)
end

Host.replace(Row, 'SetNotice', function(row, text) Mono.Fit(row.lblNotice, text, 165) end)
