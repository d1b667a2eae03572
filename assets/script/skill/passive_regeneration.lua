-- Heals 6 % as each own turn begins.
function TURN()
    if getParam(own, hpRate) >= 1 then return end
    showSkillName()
    particle(own, "ef_bt_heal.bmb")
    heal(own, getParam(own, hpMax) * 0.06)
    waitTurnAction(0.5)
end
