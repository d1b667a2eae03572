-- Takes 15 % less, and so do friends below half health.
function PRE_DEFENSE()
    setDamageCut(own, ELEM_ALL, 0.15)
end

function PRE_DEFENSE_FRIEND()
    if getParam(target, hpRate) < 0.5 then setDamageCut(target, ELEM_ALL, 0.15) end
end
