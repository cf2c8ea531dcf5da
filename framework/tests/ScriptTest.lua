function frame(seconds, count) runFrames(seconds or 0.02, count or 1) end

function fails(text, f, ...)
    local ok, message = pcall(f, ...)
    assert(not ok, "it did not fail")
    assert(message:find(text, 1, true), message)
end
