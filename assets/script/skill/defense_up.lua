-- All friends have 40 % more defence for three turns.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

for _, id in ipairs{getCharacterIdList(friend, alive)} do
    particle(id, "ef_bt_buff.bmb")
    status(id, DEFENSE_UP, 3, 0.4)
end
wait(0.9)
