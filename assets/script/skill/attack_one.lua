-- 100 % to one enemy.
local element = ({"fire", "water", "wind", "earth", "none"})[getElement()]

animate(tostring(AnimBattleRun))
moveTo(target, 0.25)
wait(0.25)
animate("3d/anim/battle/ch001001_bt_attack.c3b", 1.4)
wait(0.35)

particle(target, "ef_bt_hit_" .. element .. ".bmb", Bone_Spine)
se("se_bt_out_blow_01_s")
damage(target, 1.0)
wait(0.5)
animateDefault()
moveToBase(0.2)
wait(0.25)
