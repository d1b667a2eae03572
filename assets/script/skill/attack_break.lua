-- 130 % to one enemy, whose defence may fall for two turns.
local element = ({"fire", "water", "wind", "earth", "none"})[getElement()]

animate(tostring(AnimBattleRun))
moveTo(target, 0.25)
wait(0.25)
animate("3d/anim/battle/ch001001_bt_attack.c3b", 1.4)
wait(0.35)

particle(target, "ef_bt_hit_" .. element .. ".bmb", Bone_Spine, 1.3)
se("se_bt_out_blow_02_s")
damage(target, 1.3)
if tryDebuf(70) and damageStatus(target, DEFENSE_DOWN, 2, 0.4) > 0 then particle(target, "ef_bt_debuff.bmb") end
wait(0.5)
animateDefault()
moveToBase(0.2)
wait(0.25)
