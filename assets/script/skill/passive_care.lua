-- Is healed 25 % better, and sheds a debuff as each own turn begins.
function HEAL()
    if getParam(own, healEnhanceRate) == 0 then setParam(own, healEnhanceRate, 0.25) end
    showSkillName()
end

function PRE_TURN()
    if statusDelete(own, DEBUF, 1) > 0 then showSkillName() end
end
