-- Gets every table change of the server after the game's own tables have taken it over, also the changes of tables
-- that only scripts know.

local protobuf = require("protobuf")

local EngineMsgHandler = {
    listeners = {},  -- by table id: function(change)
}

function EngineMsgHandler.onReceiveMsg(id, bytes)
    for _, change in ipairs(protobuf.decode("client.TableChangeNotify", bytes).changes) do
        local listener = EngineMsgHandler.listeners[change.table_id]
        if listener then listener(change) end
    end
end

return EngineMsgHandler
