-- Raises a fallen friend with 30 % of its hit points.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

particle(target, "ef_bt_revive.bmb")
revive(target, getParam(target, hpMax) * 0.3)
wait(0.9)
