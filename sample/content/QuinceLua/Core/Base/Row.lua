-- The data of a widget group or a list: its parameter, then its items.
return function(param, ...)
    local row = XUIDataList(param)
    for _, item in ipairs({...}) do row:Add(item) end
    return row
end
