-- The strongest friend that knows the plain attack gets 30 % more attack and uses it at once.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

for _, id in ipairs{getSortedCharacterIdList(friend, alive, attack, descend)} do
    if getSkillIndex(id, "attack_one") >= 0 then
        particle(id, "ef_bt_buff.bmb")
        status(id, ATTACK_UP, 1, 0.3)
        reservedPerformSKill(id, "attack_one")
        break
    end
end
wait(0.9)
-- The attack must not play in a close-up of friends alone.
cameraReset()
darkenBG(false)
