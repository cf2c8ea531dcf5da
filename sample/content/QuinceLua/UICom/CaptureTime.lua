-- The time that is left to catch a rare monster. Its data: {overTime = the server's milliseconds, petId}.

local CaptureTime = Class("CaptureTime")

function CaptureTime:OnInitComponent(widget)
    self.label = widget:GetUI("Time")
end

function CaptureTime:OnSetData(capture)
    self:OnDisableComponent()
    local function show()
        self.label.text = TimeUtil.GetMSTime(math.max(capture.overTime - TimeUtil.GetServerTms(), 0) / 1000)
    end
    show()
    self.timer = TimeFacade.CallRepeat(0.25, show)
end

function CaptureTime:OnDisableComponent()
    if self.timer then TimeFacade.StopTimer(self.timer) end
    self.timer = nil
end

return CaptureTime
