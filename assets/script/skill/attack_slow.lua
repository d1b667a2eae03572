-- 70 % to all enemies, each of which may be slower for two turns.
local element = ({"fire", "water", "wind", "earth", "none"})[getElement()]

animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

particle(all, "ef_bt_blast_" .. element .. ".bmb")
se("se_bt_out_strike_01_l")
cameraShake(0, 8, 0, 0.8)
for _, id in ipairs{getTargetCharacterIdList(all)} do
    damage(id, 0.7)
    if tryDebuf(50) and damageStatus(id, SPEED_DOWN, 2, 0.3) > 0 then particle(id, "ef_bt_debuff.bmb") end
end
wait(0.9)
