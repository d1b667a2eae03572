-- 110 % to all enemies.
local element = ({"fire", "water", "wind", "earth", "none"})[getElement()]

animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

particle(all, "ef_bt_blast_" .. element .. ".bmb")
se("se_bt_out_strike_01_l")
cameraShake(0, 8, 0, 0.8)
damage(all, 1.1)
wait(0.9)
