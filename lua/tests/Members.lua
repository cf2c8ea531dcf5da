-- Fixture: Members

function MembersOfClassAndBases()
    assert(dog:Speak() == "Rex barks" and dog.name == "Rex" and dog:Add(1, 2.5) == 3.5)
    dog.name = "Max"
    assert(dog:Speak() == "Max barks" and tostring(dog) == "Max")
    dog:Fetch(1)
    same(dog.fetched, 1)
end

function UnknownMembers()
    assert(dog.wings == nil and dog.wings == nil and Dog.Wings == nil and dog[1] == nil)
    fails("Dog has no member wings", function() dog.wings = 2 end)
    fails("Dog has no member fetched", function() dog.fetched = 2 end)
    fails("Test.Kennel has no member Wings", function() Test.Kennel.Wings = 2 end)
    fails("Test.Kennel has no member Places", function() Test.Kennel.Places = 2 end)
end

function WhatAnswersIsReadOrCalled()
    local box = Box(10)
    assert(box.IsLarge == true and box:IsLarge() == true and not Box().IsLarge and box.isEmpty == false)
    assert(box.size == 10 and box:size() == 10 and Box("small", 1):label() == "small" and dog:position() == dog.position)
    dog.friend = dog
    assert(dog:friend() == dog and Test.Kennel.visitors() == Test.Kennel:visitors())
    assert(box:Holds() and box:Holds(10) and not box:Holds(11))  -- two forms: no property

    fails("test:1: attempt to call a number value (method 'size')", load("Box():size(2)", "@test"))
    fails("attempt to call a string value", function() Box():label(nil) end)
    fails("attempt to call a ValueList value", function() for _ in box:GetSizes() do end end)
end

function OneScriptObjectPerObject()
    local other = Test.Kennel.MakeDog("Bo")
    other.friend = dog
    assert(other.friend == dog and other ~= dog)
    local ages = {[dog] = 3}
    same(ages[other:GetFriend()], 3)
end

function DestroyedObjects()
    local other = Test.Kennel.MakeDog("Bo")
    dog.friend = other
    assert(not ObjectIsNull(other) and ObjectIsNull(nil))
    other:Destroy()
    assert(ObjectIsNull(other) and dog.friend == nil)
    assert(other:Add(1, 2) == 0 and other:Add({}) == 0 and other:Speak() == "" and other:GetFriend() == nil and other.fetched == 0)
    assert(other:GetPosition() == Vector3() and tostring(other) == "Dog (destroyed)")
    other.name = "Ghost"
    other.Fed:Add(print)
    assert(other:IsNothing() and not dog:IsNothing() and other:Greet() == "Hello nothing")
end

function Extensions()
    assert(dog:Greet("Hi") == "Hi Rex" and dog:Greet() == "Hello Rex")
    same(Test.Kennel.Greet(dog), "Hello Rex")
end

function Statics()
    Test.Kennel.visitors = 5
    assert(Test.Kennel.visitors == 5 and Test.Kennel.Places == 12 and Test.Kennel.Places == 12)
    same(Mood.Happy, 3)
    dog.mood = Mood.Happy
    same(dog.mood, Mood.Happy)
end

function ByReferenceAndOut()
    local added, flags = Test.Kennel.HasOrAdd(0, 3)
    assert(added == true and flags == 8 and math.type(flags) == "integer")
    same(select("#", Box(4):Measure()), 3)
    local ok, width, height = Box(4):Measure()
    assert(ok and width == 4 and height == 0.5)
end

function Overloads()
    local box = Box()
    local expected = {int = {1}, double = {1.5}, text = {"a"}, ["two ints"] = {1, 2}, dog = {dog},
        vector = {Vector3()}, ["function"] = {print}, list = {{1, 2}}, class = {Dog}}
    for form, arguments in pairs(expected) do assert(box:Put(table.unpack(arguments)) == form, form) end
    fails("Box.Put: no form of it takes these arguments: boolean, Dog", function() box:Put(true, dog) end)
end

function Constructors()
    assert(Box().size == 1 and Box(3).size == 3 and Box("small", 2).label == "small")
    fails("attempt to call", function() Dog() end)
end

function Vectors()
    local a, b = Vector3(1, 2, 3), Vector3(1, 2)
    assert(a.z == 3 and b.z == 0 and a + b == Vector3(2, 4, 3) and 2 * b == b * 2 and -b == Vector3(-1, -2))
    assert(a ~= b and tostring(a) == "(1.00, 2.00, 3.00)" and Vector3(3, 4):Length() == 5)
    a.x = 7
    assert(a.x == 7 and Vector3.Dot(a, b) == 11)
    local copy = dog.position
    copy.x = 100
    same(dog.position.x, 1)
    copy = Vector3.one
    copy.x = 100
    assert(Vector3.one == Vector3(1, 1, 1) and Color.clear.a == 0 and Quaternion.identity == Quaternion())
    assert(Vector2(3, 4).magnitude == 5 and Vector3.Distance(Vector3.zero, Vector3(0, 0, 2)) == 2)
end

function Records()
    local ticket = Test.Kennel.Ticket(7, "Ann, whose name is longer than any short text")
    assert(ticket.owner:sub(1, 3) == "Ann" and ticket == Test.Kennel.Ticket(7, ticket.owner))
    same(Test.Kennel.Any(ticket), ticket)
end

function ListsCountFromZero()
    local list = Box(4):GetSizes()
    assert(list[0] == 4 and list[1] == 8 and list.Count == 2 and #list == 2)
    list[0] = 1
    list:Add(5)
    assert(Test.Kennel.Sum(list) == 14 and Test.Kennel.Sum({1, 2, 3}) == 6)
    local seen = {}
    for i, size in pairs(list) do seen[i] = size end
    assert(seen[0] == 1 and seen[1] == 8 and seen[2] == 5 and #seen == 2)
    fails("Index 3 is outside the list of 3, which counts from 0: pairs walks it", function() for _ in ipairs(list) do end end)
    assert(list:Contains(8) and list:Remove(8) and not list:Remove(8) and not list:Contains(8))
    assert(list.Length == 2 and list[1] == 5)
    list:Clear()
    same(list.Length, 0)
end

function ListsAreFilled()
    local table, list = {7, 7, 7, name = "old"}, ValueList()
    for _, given in ipairs {table, list} do
        Test.Kennel.CountTo(2, given)
        same(#given, 2)
    end
    assert(table[1] == 1 and table[2] == 2 and not table.name and list[0] == 1)
    Test.Kennel.CountTo(2)
    fails("bad argument #2 (list or table expected, got Dog)", function() Test.Kennel.CountTo(2, dog) end)
end

function EnumerationsAreWalked()
    local seen = {}
    for name, number in pairs(Mood) do seen[name] = number end
    assert(seen.Calm == 0 and seen.Happy == 3)
    for name in pairs(Box) do error(name) end
end

function Numbers()
    local id = 0x7000000000000001
    assert(Test.Kennel.Same(id) == id and Test.Kennel.SameUnsigned(-2) == -2 and ({[id] = 1})[Test.Kennel.Same(id)])
    assert(Test.Kennel.Any(id) == id and Test.Kennel.Narrow(2.9) == 2 and Test.Kennel.Narrow(-2.9) == -2)
    fails("#1 (a number from -2147483648 to 2147483647 expected, got 4294967296)",
        function() Test.Kennel.Narrow(1 << 32) end)
    fails("Test.Kennel.Narrow: bad argument #1 (number expected, got table)", function() Test.Kennel.Narrow({}) end)
end

function TextsAndBytes()
    assert(Test.Kennel.Echo("a\0b") == "a\0b" and Test.Kennel.Any("a\0b") == "a\0b")
    fails('"value"', function() dog.name = nil end)
    same(dog.name, "Rex")
end

function ClassesAsValues()
    assert(Test.Kennel.NameOf(Dog) == "Dog" and Test.Kennel.NameOf("Box") == "Box"
        and Test.Kennel.NameOf("Cat") == "unknown")
end

function AnyValue()
    local f, t = function() end, {}
    for _, value in ipairs {true, 1, 1.5, "x", f, t, dog, Box(1), Vector3(1, 2), Color(1, 0, 0), print, Dog,
                            Test.Kennel.twice, Quaternion()} do
        assert(Test.Kennel.Any(value) == value, value)
    end
    assert(Test.Kennel.Any(nil) == nil and select("#", Test.Kennel.Any()) == 1)
end

function AnyNumberOfArguments()
    assert(Test.Kennel.Count(1, nil, 3, nil) == 4 and Test.Kennel.Count() == 0)
end

function WrongSelf()
    fails("it is called as object:Speak(...)", function() dog.Speak() end)
    fails("it is called as object:Fetch(...)", function() dog.Fetch(Box()) end)
    fails("Animal expected, got Box", function() dog.friend = Box() end)
    assert(Test.Kennel.IsHowler(dog) and not Test.Kennel.IsHowler(nil))
    fails("IsHowler: bad argument #1 (IHowls expected, got Box)", function() Test.Kennel.IsHowler(Box()) end)
end

function WrongArgumentsAreNumberedAsTheScriptCounts()
    fails("Greet: bad argument #1 (text expected, got table)", function() dog:Greet({}) end)
    fails("Greet: bad argument #2 (text expected, got table)", function() Test.Kennel.Greet(dog, {}) end)
    fails("Sum: bad argument #1 (item 2: integer expected, got table)", function() Test.Kennel.Sum({1, {}}) end)
end
