-- Heals one friend by 30 %.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

particle(target, "ef_bt_heal.bmb")
heal(target, getParam(target, hpMax) * 0.3)
wait(0.9)
