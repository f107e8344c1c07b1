-- The shaders of the interface's pictures. The client finds only those that are listed here.
for _, name in ipairs {
  'Unlit/Texture', 'Unlit/Transparent Colored', 'Unlit/Transparent Colored2', 'Unlit/Transparent Colored Circle',
  'Unlit/Transparent Colored Center Circle', 'Unlit/Transparent Colored (RenderTexture)',
  'Hidden/BlendModesOverlayOnly',
} do Host.GlobalFunction.CashShader(name, Host.Shader.Find(name)) end
