-- The script of a story's LuaNode: a breath before the camera moves.

local SECONDS = 0.3

local StoryPause = Class("StoryPause")

function StoryPause:OnInit(node)
    self.node = node
end

function StoryPause:OnStart()
    self.timer = TimeFacade.CallLater(SECONDS, function() self.node:stop() end)
end

function StoryPause:OnStop()
    if self.timer then TimeFacade.StopTimer(self.timer) end
    self.timer = nil
end

return StoryPause
