-- The lights go out, she is gone, and her bow comes from right before the enemy: 260 % to one enemy.
cameraSystemAnimation()
showBG(false)
showTag(own, "마지막 무대!", 0xffe9a8)
color(own, 0xffe0a0, 0.4)
animate(tostring(AnimBattleBuf), 1.5)
wait(0.7)

particleFollow(false)
particle(own, "ef_bt_smoke.bmb")
visible(own, false)
moveTo(target, 0.3, 150)
wait(0.3)
visible(own, true)
animate("3d/anim/battle/ch001001_bt_attack.c3b", 1.4)
wait(0.35)

for turn = 0, 240, 120 do
  particleOffset(45, 90, 0)
  particleOffsetRotateY(turn)
  particle(target, "ef_bt_hit_earth.bmb", Bone_Reference, 0.8)
end
se("se_bt_out_strike_01_l")
setDamageAnim(DAMAGE_ANIM_NONE)
damage(target, 2.6)
animateTarget(target, tostring(AnimBattleDamageBlowOff))
wait(0.9)

color(own)
showBG(true)
moveToBase(0.2)
wait(0.2)
