-- Never misses the badly wounded, and follows a critical hit with the plain attack, once a turn.
local hasFollowed = false

local function isOwnTurn() return getAttackResult_PerformerID() == getCharacterId(own) end

function PRE_ATTACK()
    if isOwnTurn() and getParam(target, hpRate) <= 0.3 then forceHit() end
end

function POST_ATTACK()
    if hasFollowed or not isOwnTurn() or not getAttackResult_IsCritical() or getParam(target, hp) <= 0 then return end
    hasFollowed = true
    showSkillName()
    reservedPerformSKill(own, "attack_one")
end

function TURN_END()
    hasFollowed = false
end
