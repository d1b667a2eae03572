-- Graum wakes up. He stands in the middle of his wave.
bgm("sound/bgm/bgm_bt_quest_02")
if btSkipBossAnim() then return end

local count = 0
while getEnemyCharacterId(count) >= 0 do count = count + 1 end
local boss = getEnemyCharacterId(count // 2)

btPauseStateMachine(true)
btVisibleOnly(boss)
btCamera("3d/camera/bt_cam_boss_in.c3b", boss)
btCharacterFade(boss, 0, 1, 0.6)
btParticle(boss, "ef_bt_smoke.bmb", 2)
forceWait(0.7)

btCharacterAnim(boss, "3d/anim/battle/mt028001_bt_buff.c3b", true)
btParticle(boss, "ef_bt_charge.bmb", 2)
forceWait(0.7)
btSE("se_bt_out_strike_01_l")
btParticle(boss, "ef_bt_blast_fire.bmb")
feedbackBlur(4, 0.3, 1.2, 0.05, 110)
ccb("ccbi/parts/battle/cutin/BattleBossCutin.ccbi")
forceWait(1.1)

btFade(0, 1, 0.2)
forceWait(0.2)
btCharacterAnimDefault(boss)
btVisibleAll()
btCameraDefault()
btFade(1, 0, 0.3)
btPauseStateMachine(false)
