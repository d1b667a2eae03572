-- Gives 10 % of each hit back, and answers a critical one with an attack.
function POST_DEFENSE()
    local attacker = getAttackResult_PerformerID()
    -- While it is the own turn's skill that runs, the result is not that of this hit.
    for _, id in ipairs{getCharacterIdList(enemy, alive)} do
        if id == attacker then
            if getAttackResult_Damage() >= 10 then reflect(attacker, getAttackResult_Damage() * 0.1) end
            if getAttackResult_IsCritical() then counter(attacker) end
        end
    end
end
