-- Answers every attack for three turns.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

particle(own, "ef_bt_buff.bmb")
status(own, COUNTER, 3)
wait(0.9)
