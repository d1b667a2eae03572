-- Gathers all strength: 260 % to one enemy.
local element = ({"fire", "water", "wind", "earth", "none"})[getElement()]

particle(own, "ef_bt_charge.bmb")
animate(tostring(AnimBattleBuf), 1.5)
wait(0.5)
animate(tostring(AnimBattleRun))
moveTo(target, 0.25)
wait(0.25)
animate("3d/anim/battle/ch001001_bt_skill.c3b", 1.5)
wait(0.6)

particle(target, "ef_bt_slash.bmb", Bone_Spine, 1.4)
particle(target, "ef_bt_hit_" .. element .. ".bmb", Bone_Spine, 1.6)
se("se_bt_out_strike_01_l")
cameraShake(8, 8, 0, 1.2)
hitstop(10)
setDamageAnim(DAMAGE_ANIM_BLOW_OFF)
damage(target, 2.6)
wait(0.4)
wait(0.5)
animateDefault()
moveToBase(0.2)
wait(0.25)
