-- Fixture: ScriptTest

-- What the probes write to the log. The scenes themselves are played by app/tests/debugScenes.lua.

function SkinsAreComparedByNames()
    local function skin(...)
        local made = Skin("")
        for slot, name in ipairs({...}) do made:Set(slot, name, Attachment(name)) end
        return made
    end
    local function report(a, b)
        DebugAttachment.PrintDiffrent(a, b)
        return (logged():gsub("%s+", " "):gsub(" $", ""))
    end
    same(report(skin("hat", "boot"), skin("boot", "hat")), "2 2 一毛一样")
    same(report(skin("hat", "boot", "boot"), skin("boot", "cape")), "3 2 hat boot cape")
end

function AMeshIsListedAndBoxed()
    local object = SceneObject.New("Sheet")
    local probe, box = object:AddComponent("MeshTest"), object:AddComponent("ShowBounds")
    fails("a mesh", function() probe:printMesh() end)
    object:AddComponent("MeshRenderer").mesh = Mesh(Mesh.Quad())
    probe:printMesh()
    local text = logged()
    assert(text:find("Sheet mesh 可读0(", 1, true) and text:find("\n3(", 1, true), text)

    object.transform.localScale = Vector3(2, 3, 1)
    box.m_Expand = Vector3(1, 0, 1)
    box:RecalculateBounds()
    frame()
    same(box.m_Size, Vector3(4, 3, 1))
end
