-- Fixture: ScriptTest

function PlacesInSingleNumbers()
    local transform = SceneObject.New("x").transform
    local function near(expected, ...)
        for i, number in ipairs {...} do if math.abs(number - expected[i]) > 1e-4 then return false end end
        return select("#", ...) == #expected
    end
    transform:SetPosition(1, 2, 3)
    transform:SetPositionY(5)
    assert(near({1, 5, 3}, transform:GetPosition())
        and near({5}, ComponentExtensions.GetPositionY(transform)))
    transform:SetPositionXZ(7, 8)
    assert(near({7, 8}, transform:GetPositionXZ()) and near({7, 5, 8}, transform:GetLocalPosition()))
    transform:SetEulerAngles(10, 20, 30)
    transform:SetEulerAnglesY(90)
    assert(near({10, 90, 30}, transform:GetEulerAngles()) and near({90}, transform:GetEulerAnglesY()))
    transform:SetRotation(0, 0, 0, 1)
    assert(near({0, 0, 0, 1}, transform:GetLocalRotation()) and near({0, 0, 1}, transform:GetForward()))
    transform:SetForward(1, 0, 0)
    assert(near({0, 90, 0}, transform:GetLocalEulerAngles()) and near({0, 0, -1}, transform:GetRight()))
    transform:SetLocalPosition(0, 0, 0)
    transform:Translate(0, 0, 2)
    transform:Rotate(0, 90, 0)
    assert(near({2, 0, 0}, transform:GetPosition()) and near({0, 180, 0}, transform:GetEulerAngles()))
    transform:SetLocalScale(2, 2, 2)
    local child = SceneObject.New("child").transform
    child:ResetToParent(transform)
    assert(near({2, 2, 2}, child:GetLossyScale()) and near({1, 1, 1}, child:GetLocalScale()))
end

function CopiesOfComponents()
    local from, to = SceneObject.New("from"), SceneObject.New("to")
    local box = from:AddComponent(BoxCollider)
    box.size, box.center = Vector3(1, 2, 3), Vector3(4, 5, 6)
    local copy = to:CopyComponent(box)
    assert(copy ~= box and copy.object == to and copy.size == box.size and copy.center == box.center)
    local canvas = from:AddComponent("CanvasGroup")
    assert(copy:GetCopyOf(canvas) == nil and copy.size == box.size)
    box.size = Vector3(7, 8, 9)
    assert(copy:GetCopyOf(box) == copy and copy.size == box.size
        and from:GetComponent(BoxCollider) == box)
end

function ExtensionsOfGameObjects()
    local root = GameObjectExtensions.FindOrCreate("root")
    same(GameObjectExtensions.FindOrCreate("root"), root)
    local child, leaf = SceneObject.New("child"), SceneObject.New("leaf")
    child:SetParent(root)
    leaf:SetParentTransform(child.transform, false)
    leaf:SetActive(false)
    root:SetLayerRecursively(12)
    assert(leaf.layer == 12 and root:GetChild("child/leaf") == leaf and root:GetChild("leaf") == nil)
    local picture = leaf:GetOrAddComponent("SpriteRenderer")
    assert(leaf:GetOrAddComponent(SpriteRenderer) == picture and leaf:GetOrAddComponent("Unknown") == nil)
    root:SetVisible(false)
    assert(not picture.enabled)

    leaf:AddComponent(BoxCollider)
    leaf:AddComponent(BoxCollider)
    assert(leaf:TryRemoveComponent(BoxCollider) and leaf:GetComponent(BoxCollider) == nil)
    assert(not leaf:TryRemoveComponent(BoxCollider))

    root.transform.position = Vector3(5, 0)
    child:ResetToParent(root)
    same(child.transform.position.x, 5)
    local taken = root:UnparentChildren()
    assert(taken.Count == 2 and taken[1] == child and child.transform.parent == nil
        and child.transform.position.x == 5)
    same(leaf.transform.parent, child.transform)
    leaf:SetActive(true)
    same(child:UnparentChildren(true).Count, 0)
    leaf:AddComponent(MeshRenderer)
    assert(child:UnparentChildren(true).Count == 1 and leaf.transform.parent == nil)
end

function RaysAlongTheGround()
    local eye, wall = SceneObject.New("eye"), SceneObject.New("wall")
    wall:AddComponent(BoxCollider).size = Vector3(2, 1, 2)
    wall.transform.position = Vector3(0, 50, 10)
    wall.layer = 6
    local function distance(mask, x) return eye:RaycastDistance(Vector3(x or 0, 3, 5), 20, mask) end
    assert(distance(1 << 6) == 9 and distance(1 << 7) == 20 and distance(-1, 5) == 20)
    same(eye:RaycastDistance(Vector3(0, 0, 1), 8, -1), 8)
    wall.transform.eulerAngles = Vector3(0, 45, 0)
    assert(math.abs(distance(-1) - (10 - 2 ^ 0.5)) < 1e-4)
    wall:SetActive(false)
    same(distance(-1), 20)
    same(XTransformUtil.GetTransformBounds(wall.transform)[3], 1)
end

function TransformExtensionsGrowChildren()
    local parent = TransformExtensions.FindOrCreate("parent")
    local item = parent:GetOrAddChild("item")
    item.localScale = Vector3(2, 2, 2)
    same(parent:GetOrAddChild("item"), item)
    local child, count = parent:GetOrAddChild(3)
    assert(count == 4 and parent.childCount == 4 and child == parent:GetChild(3)
        and child.localScale.x == 2)
    item.object:SetActive(false)
    child, count = parent:GetOrShowChild(5, 4)
    assert(count == 6 and child.object.activeSelf and parent:ActiveChildCount() == 4)
    parent:ShowChild(2)
    assert(parent:ActiveChildCount() == 2 and parent:GetChild(1).object.activeSelf
        and parent:HasActiveChild())
    parent:DestroyAllChildren()
    same(parent.childCount, 6)
    frame()
    assert(parent.childCount == 0 and not parent:HasActiveChild())
    parent:GetOrAddChild("again")
    parent:DestroyImmediateAllChildren()
    same(parent.childCount, 0)
end

function TransformExtensionsPlace()
    local a, b = SceneObject.New("a").transform, SceneObject.New("b").transform
    a:RotateTo(TransformExtensions.ExtAxis.y, 90)
    assert((a.forward - Vector3(1, 0, 0)):Length() < 1e-5)
    fails("ExtAxis expected, got 3", function() a:RotateTo(3, 90) end)
    a.position, a.localScale = Vector3(1, 2, 3), Vector3(4, 4, 4)
    b:CopyTRS(a)
    assert(b.position == a.position and b.localScale == a.localScale
        and b.eulerAngles.y == a.eulerAngles.y)
    b:ResetExcludeScale()
    assert(b.position == Vector3() and b.localScale.x == 4)
    a:Reset()
    assert(a.position == Vector3() and a.localScale.x == 1 and a.eulerAngles == Vector3())
end

function ExtensionsOfEnumerations()
    local isNew, flags = EnumExtensions.HasOrAdd(0, 3)
    assert(isNew and flags == 8)
    isNew, flags = EnumExtensions.HasOrAdd(flags, 35)
    assert(not isNew and flags == 8 and EnumExtensions.Has(flags, 3)
        and EnumExtensions.Add(flags, 0) == 9)
    assert(EnumExtensions.Remove(9, 3) == 1
        and EnumExtensions.Add(0, 31) == math.mininteger >> 32 | ~0 << 31)
    assert(EnumExtensions.ToInt(Layer.UI) == 5 and EnumExtensions.ToInt1(Layer.UI) == 32)
    assert(EnumExtensions.ToEnum(5, Layer) == Layer.UI
        and EnumExtensions.ToEnum("UI", "Layer") == Layer.UI)
    assert(EnumExtensions.ToEnum("", Layer) == nil and EnumExtensions.ToEnum(nil, Layer) == nil)
    fails("no member", function() EnumExtensions.ToEnum("ui", Layer) end)
    assert(EnumExtensions.ToEnumName(5, Layer) == "UI"
        and EnumExtensions.ToEnumName(99, Layer) == nil)
end
