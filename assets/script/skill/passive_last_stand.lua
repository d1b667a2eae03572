-- Falling, makes the friends hit 30 % harder for two turns; and once a battle gets up again with 20 %.
function DIE()
    for _, id in ipairs{getCharacterIdList(friend, alive)} do
        if id ~= getCharacterId(own) then status(id, ATTACK_UP, 2, 0.3) end
    end
end

function TURN_END_DEAD()
    if getUserValue(own, "hasRisen") > 0 then return end
    setUserValue(own, "hasRisen", 1)
    showSkillName()
    particle(own, "ef_bt_revive.bmb")
    revive(own, getParam(own, hpMax) * 0.2)
    wait(0.6)
end
