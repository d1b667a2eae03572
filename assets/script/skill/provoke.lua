-- Taunts all enemies for a turn, behind 50 % more defence for two.
animate("3d/anim/battle/ch001001_bt_cast.c3b", 1.3, -1, ONESHOT)
particle(own, "ef_bt_charge.bmb")
wait(0.55)

particle(all, "ef_bt_debuff.bmb")
status(all, PROVOKE, 1)
particle(own, "ef_bt_buff.bmb")
status(own, DEFENSE_UP, 2, 0.5)
wait(0.9)
