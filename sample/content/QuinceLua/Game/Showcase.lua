-- What of the scene "Showcase" only a script can set.

local Showcase = {}

function Showcase.Dress()
    local tint = PropertyBlock()
    tint:SetColor(Material.PropertyToID("_Color"), Color(1, 0.6, 0.8, 1))
    SceneObject.Find("TintedPuddle"):GetComponent("Renderer"):SetPropertyBlock(tint)

    local video, screen = SceneObject.Find("Video"), RenderTexture(256, 144)
    video:GetComponent("VideoPlayer").target = screen
    video:GetComponent("RawImage").texture = screen

    local panel = SceneObject.Find("Debug"):GetComponent("GuiPanel")
    panel.Clicked:Add(function(button) panel.label = button .. " was tapped" end)
end

return Showcase
