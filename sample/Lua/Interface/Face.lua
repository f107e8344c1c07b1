-- The face of a player, made of scenes/face.json. Only the player himself has a picture; others have a disc in their own colour
-- with the first letter of their name.
Face = {}

local colors = {
  Color(0.35, 0.62, 1), Color(1, 0.6, 0.25), Color(0.25, 0.75, 0.6), Color(0.95, 0.45, 0.6), Color(0.6, 0.5, 0.95), Color(0.8, 0.7, 0.25),
}

function Face.Show(face, id, name)
  local isOwn = People.IsOwn(id)
  face:Find 'Picture'.sceneObject:SetActive(isOwn)
  face:Find 'Letter'.sceneObject:GetComponent(Host.UILabel).text = isOwn and '' or name:match(utf8.charpattern)
  face:Find 'Disc'.sceneObject:GetComponent(Host.Sprite).color = colors[id % #colors + 1]
end
