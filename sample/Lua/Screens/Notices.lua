-- What the game's makers tell the players. A badge in the lobby counts what the player hasn't seen.
Notices = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local events, kept = Host.EventMgr.Instance, Host.Preferences
local today, yesterday, daysAgo = 134, 146, 135
local all, seen = {}, tonumber(kept.Get 'Notices.Seen') or 0  -- all notices, the newest first, and the last id that was seen

local function tell() events:FireEvent(EEventType.Notice_UpdateNewNoticeCount, nil) end

ClientNetwork.Hear('Welcome', function(welcome)
  if welcome.Refusal ~= 0 then return end
  all = welcome.Notices
  tell()
end)

function Notices:Start()
  self.list = self:Get('Middle', Host.OptListCtrl).luaClass
  self.list:Show(all)
end

function Notices:OnEnable()
  Screen.OnEnable(self)
  if self.list then self.list:Show(all) end
end

--- The screen's buttons.
NoticeUIEvent = Class(Mono)

function NoticeUIEvent:OnClose()
  if all[1] then seen = math.max(seen, all[1].Id) end
  kept.Set('Notices.Seen', tostring(seen))
  tell()
  Screen.current:ChangeTo 'Lobby'
end

-- A row of the list.
NoticeSummary = Class(Mono)

function NoticeSummary:Show(notice)
  local days = math.floor((GlobalValue.ServerSysTime - notice.Time) / 86400)
  self:Get('Title', Host.UILabel).text, self:Get('Text', Host.UILabel).text = texts:Read(notice.Title), texts:Read(notice.Text)
  self:Get('Time', Host.UILabel).text = texts:GetMessageTxt(days < 1 and today or days < 2 and yesterday or daysAgo):format(days)
  self.transform:Find 'New'.sceneObject:SetActive(notice.Id > seen)
end

-- The badge in the lobby.
NewNoticeCountTip = Class(Mono)

function NewNoticeCountTip:Awake()
  events:RegisterEvent(EEventType.Notice_UpdateNewNoticeCount, function(news) self.component:OnUpdateNewNoticeCount(news) end)
  self.component:CheckNewMsgCount()
end
Host.replace(Host.NewNoticeCountTip, 'CheckNewMsgCount', function(badge)
  local count = 0
  for _, notice in ipairs(all) do count = count + (notice.Id > seen and 1 or 0) end
  badge.txtCount.text, badge.Visible = tostring(count), count > 0
end)
