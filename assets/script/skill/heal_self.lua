-- Heals the performer by 10 %.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

particle(own, "ef_bt_heal.bmb")
heal(own, getParam(own, hpMax) * 0.1)
wait(0.9)
