-- What players tell each other: a face, or a word. The chat carries its name, so that each reads it in his own language.

local Line = require("Net.Line")

local SECONDS = 4

local Greeting = {
    FACES = {Smile = 1, Wonder = 3, Wince = 52002},  -- emotes
    WORDS = {Hello = "greet_hello", Day = "greet_day"},
}

function Greeting.Send(name)
    Line.Send(MessageId.ChatSendMessageRequest, "chat.SenderChatMessage",
              {channel_type = ChatChannelType.ChannelTypeScene, content = name})
end

-- The player and whom he has selected look at each other, unless they walk.
local function turn(speaker)
    local master, other = EntityAPI.GetMaster(), ModuleFacade.GetModule("SelectorModule"):GetSelectedEntity()
    local listener = speaker == master and other or speaker == other and master
    if speaker and listener and not speaker.moveComponent.IsMoving then EntityAPI.ChangeFaceToEntity(speaker, listener.id) end
end

local function show(message)
    local face, word = Greeting.FACES[message.content], Greeting.WORDS[message.content]
    if face or word then turn(EntityAPI.GetEntity(message.uid)) end
    if face then EntityAPI.PlayEmotion(message.uid, face, 0, SECONDS) end
    if word then EntityAPI.ShowBubble(message.uid, 1, LangFacade.GetLang(word), SECONDS) end
end

function Greeting.Init()
    Line.Listen(MessageId.ChatMessageNotify, "chat.ReceiverChatMessage", show)
end

return Greeting
