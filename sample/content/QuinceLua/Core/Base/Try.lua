-- What cannot be used of a message is logged, and the rest of it counts.
return function(action, ...)
    local isDone, problem = pcall(action, ...)
    if not isDone then XLogger.LogError(tostring(problem)) end
end
