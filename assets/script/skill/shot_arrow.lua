-- An arrow of leaves in a flat arc: 100 % to one enemy.
animate("3d/anim/battle/ch001001_bt_attack.c3b", 1.3, -1, ONESHOT)
wait(0.35)

se("se_bt_in_shot_01_l")
bulletOffset(0, 0, 20, Bone_RHand)
bulletOffsetDst(0, 15, 20)
bulletCurve(0, 160, 0.5)
bulletTween(TWEEN_EASE_IN, 1.4)
bullet(target, "ef_bt_shot_wind.bmb", 0.35, 0.8)
wait(0.35)

particle(target, "ef_bt_hit_wind.bmb", Bone_Spine)
se("se_bt_out_blow_01_s")
damage(target, 1.0)
wait(0.6)
