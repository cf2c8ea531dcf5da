-- Fixture: NumbersTest

function ANumberRisesFromTheSeatOfARider()
    local rider, bench, numbers = hero(2), object(100901), FloatDigitManager.Instance
    loaded(rider)
    loaded(bench)
    for _, seat in ipairs({1, 0}) do
        rider:GetComponent("RideComponent"):UpdateState(seat > 0 and bench.id or 0, seat, true)
        frame(0.1, 20)
        numbers:ShowDamage(7, Vector3(), FloatDigitType.Damage, 2, rider)
        frame(0.001)
        local wanted = numbers:WorldToCanvasPosition(rider.displayComponent:GetActorRoot().position)
        local number = named("UIFloatDigitText")[1]
        assert(math.abs(number.localPosition.x - wanted.x) < 10)
        numbers:Clear()
    end
end
