-- Swords from his forge rise in a fan and fly, the last one from his hand: 260 % to one enemy.
local SWORD = "3d/models/chara/wp012001/wp012001.c3b"

darkenBG(true)
cameraPush(260, 0.3, 0.5)
weapon(own, SWORD, Bone_LHand)
animate(tostring(AnimBattleBuf), 1.3)
for place = -2, 2 do
  bulletStay(0.55 + 0.05 * math.abs(place), 0.25, 55 * place, 130 - 18 * math.abs(place), -20)
  bulletRotate(0, 0, 90)
  bulletFadeIn(0.2)
  bulletLife(0.25, 0.1)
  bulletEndParticle("ef_bt_hit_fire.bmb", 0, 0.4)
  bullet(target, SWORD, 0.25, 1.4)
end
se("se_bt_in_shot_01_l", 1, 0.8)
wait(0.8)

weapon(own, "", Bone_LHand)
animate("3d/anim/battle/ch001001_bt_attack.c3b", 1.5, 0.05, ONESHOT)
animateElapsed(0.3)
wait(0.35)

se("se_bt_out_sword_01_l")
damage(target, 2.6)
wait(0.8)
