-- For two turns 30 % of every hit goes back, and no debuff lands.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

particle(own, "ef_bf_reflection.bmb")
status(own, REFLECT, 2, 0.3)
status(own, IMMUNITY, 2)
wait(0.9)
