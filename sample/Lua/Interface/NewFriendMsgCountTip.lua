-- The badge that says how many whispers the player hasn't read.
NewFriendMsgCountTip = Class(Mono)

function NewFriendMsgCountTip:Awake()
  Host.EventMgr.Instance:RegisterEvent(EEventType.Friend_UpdateNewVoiceMailCount, function(news)
    self.component:OnUpdateNewVoiceMailCount(news)
  end)
  self.component:CheckNewMsgCount()
end

Host.replace(Host.NewFriendMsgCountTip, 'CheckNewMsgCount', function(badge)
  local count = Talks.New()
  badge.luaClass:Write('Count', tostring(count), 20)
  badge.Visible = count > 0
end)
