-- A story's node dresses, places and listens to its "Btn_Click" itself.

return Class("UI_ClickNode")
