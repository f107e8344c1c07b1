-- The other players, as the server last described them. The event bus says what changes:
--
--   UpdateFriendList                the player has other friends
--   Friend_UpdateFriendInfo         a player's data or photo has changed, or he is Gone for good; with his id
--   Friend_UpdateSearchCharacters   the ids that a search has found
People = {friends = {}}  -- ids

local events, kept = Host.EventMgr.Instance, Host.Preferences
local known = {}  -- by id
local own = {}  -- all ids of the player: guests get another when the server has forgotten them
local newFriends = 210

function People.Get(id) return known[id] end
function People.IsOwn(id) return own[id] == true end

--- Remembers the players, and returns their ids.
function People.Learn(players)
  local ids = {}
  for i, player in ipairs(players) do
    local before = known[player.Id]
    if before and before.Picture ~= player.Picture then Photos.Forget(before.Picture) end
    known[player.Id], ids[i] = player, player.Id
  end
  return ids
end

function People.IsFriend(id)
  for _, friend in ipairs(People.friends) do
    if friend == id then return true end
  end
  return false
end

--- Tells the player who has become his friend since the last list: it may have been the other's wish.
local function greet(ids)
  local key, all, names = 'Friends.' .. ClientLogin.instance:Owner(), {}, {}
  local before = kept.Get(key, 'unknown')
  for i, id in ipairs(ids) do
    all[i] = '<' .. id .. '>'
    if not before:find(all[i], 1, true) then table.insert(names, known[id].Name) end
  end
  kept.Set(key, table.concat(all))
  if before ~= 'unknown' and names[1] then Tips:CreateTipIdBox(newFriends, nil, table.concat(names, ', ')) end
end

--- Sorts the ids: players who are here come first, then those with a higher level.
function People.Sort(ids)
  table.sort(ids, function(a, b)
    local one, other = known[a], known[b]
    if one.Here ~= other.Here then return one.Here end
    if one.Level ~= other.Level then return one.Level > other.Level end
    return a < b
  end)
  return ids
end

events:RegisterEvent(EEventType.UserPic_DownloadPicFinished, function(photo)
  for id, who in pairs(known) do
    if who.Picture == photo then events:FireEvent(EEventType.Friend_UpdateFriendInfo, id) end
  end
end)
ClientNetwork.Hear('Welcome', function(welcome)
  if not ClientNetwork.player then return end
  if welcome.IsNewcomer then own = {} end
  own[ClientNetwork.player.Id] = true
  ClientNetwork.Send('AskFriends', {Search = ''})
end)
ClientNetwork.Hear('Friends', function(message)
  local ids = People.Learn(message.Players)
  if message.Search ~= '' then return events:FireEvent(EEventType.Friend_UpdateSearchCharacters, ids) end
  People.friends = ids
  events:FireEvent(EEventType.UpdateFriendList, nil)
  greet(ids)
end)
ClientNetwork.Hear('PlayerChanged', function(message)
  local who = message.Who
  if who.Name == '' then
    who = known[who.Id] or who
    who.Here, who.Gone = false, true
  end
  People.Learn {who}
  events:FireEvent(EEventType.Friend_UpdateFriendInfo, who.Id)
end)
