-- Parcels of wind gather overhead and swing in from both sides: 110 % to all enemies.
animate(tostring(AnimBattleBuf), 1.4)
particle(own, "ef_bt_charge.bmb")
for _, side in ipairs({-1, 1}) do
  bulletStay(0.3, 0.3, 70 * side, 120, 0)
  bulletCurve(420 * side, 200, -200, true, ENEMY_CENTER)
  bulletTween(TWEEN_EASE_IN_OUT)
  bulletLife(1.05, 0.1)
  bullet(all, "ef_bt_shot_wind.bmb", 0.45, 0.8)
end
se("se_bt_in_shot_01_l", 1, 0.6)
wait(1.05)

animateDefault()
particleSpeed(1.2)
particle(own, "ef_bt_blast_wind.bmb", ENEMY_CENTER)
particle(all, "ef_bt_hit_wind.bmb", Bone_Spine)
cameraShake(8, 8, 0, 1.2)
se("se_bt_out_strike_01_l")
damage(all, 1.1)
wait(0.8)
