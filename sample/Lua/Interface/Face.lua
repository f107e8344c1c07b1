-- A player's face, made of scenes/face.json: the photo that he shows. Other players who show none have a disc in a colour of
-- their own, with the first letter of their name.
Face = {}

local colors = {
  Color(0.35, 0.62, 1), Color(1, 0.6, 0.25), Color(0.25, 0.75, 0.6), Color(0.95, 0.45, 0.6), Color(0.6, 0.5, 0.95), Color(0.8, 0.7, 0.25),
}

local usual  -- the designer's picture for the player himself, until he shows a photo

function Face.ShowOwn(picture)
  usual = usual or picture.mainTexture
  picture.mainTexture = Photos.Get(Photos.face) or usual
end

function Face.Show(face, id, name)
  local isOwn, player = People.IsOwn(id), People.Get(id)
  local photo = player and Photos.Get(player.Picture)
  local picture = face:Find 'Picture'.sceneObject:GetComponent(Host.UITexture)
  if isOwn then Face.ShowOwn(picture) elseif photo then picture.mainTexture = photo end
  picture.sceneObject:SetActive(isOwn or photo ~= nil)
  face:Find 'Letter'.sceneObject:GetComponent(Host.UILabel).text = (isOwn or photo) and '' or name:match(utf8.charpattern)
  face:Find 'Disc'.sceneObject:GetComponent(Host.Sprite).color = colors[id % #colors + 1]
end
