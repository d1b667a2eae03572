-- Heals all friends by 20 %. The skill's own targets include the fallen, whom a heal would raise.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

for _, id in ipairs{getCharacterIdList(friend, alive)} do
    particle(id, "ef_bt_heal.bmb")
    heal(id, getParam(id, hpMax) * 0.2)
end
wait(0.9)
