function tap(object) XUIEventListener.Get(object).onClick(object) end

GetTable("Test.Probe")
function calls()
    local text = table.concat(told, " ")
    told = {}
    return text
end
