-- A ball of water that hops over the field: 100 % to one enemy.
animate("3d/anim/battle/ch001001_bt_attack.c3b", 1.3, -1, ONESHOT)
wait(0.35)

se("se_bt_in_shot_water_01_s")
bulletOffset(0, 40, 50)
bulletJump(110, 3)
bulletFadeIn(0.1)
bulletAnimSpeed(1.5)
bullet(target, "ef_bt_shot_water.bmb", 0.6)
wait(0.6)

particleFollow(false)
particle(target, "ef_bt_hit_water.bmb", Bone_Spine)
se("se_bt_out_blow_02_s")
damage(target, 1.0)
wait(0.6)
