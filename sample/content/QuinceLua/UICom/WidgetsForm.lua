-- A name, an amount, and cards that turn page by page.
local Goods, Row = require("Define.Goods"), require("Core.Base.Row")

local CARDS, CARDS_PER_PAGE = 12, 4

local WidgetsForm = Class("WidgetsForm")

function WidgetsForm:OnInitComponent(page)
    local amount, price = page:GetUI("Amount"), page:GetUI("Price")
    amount:SetChangeCallback(function(number) price.text = ("Potions to buy, for %d shells"):format(number * 5) end)
    amount:SetData(20)

    local cards, heading, rows = page:GetUI("Cards"), page:GetUI("Page"), XUIDataList()
    for number = 1, CARDS do rows:Add(Row(number, Goods(number).icon, Goods(number).name)) end
    cards:SetData(rows)
    local function showPage(index)
        heading.text = ("Page %d of %d: swipe to turn it"):format(index // CARDS_PER_PAGE + 1, CARDS // CARDS_PER_PAGE)
    end
    cards:SetMoveStartCallback(showPage)
    showPage(0)
end

return WidgetsForm
