-- Calls each function that a skill has, and leaves their number in the performer's value "functionsCalled".
local game, called = _ENV, {}
local _ENV = setmetatable({}, {__index = function(_, name)
    local value = game[name]
    game.assert(value ~= nil, name)
    if game.type(value) == "function" then called[name] = true end
    return value
end})
local EFFECT, MOTION = "ef_bt_shot_fire.bmb", "3d/anim/battle/ch001001_bt_attack.c3b"
local MODEL = "3d/models/chara/gm008001/gm008001.c3b"

showBG(false) showBG(true) darkenBG(true) setBGColor(1, 0.5, 0.5) showOnlyTargetCharacters()
camera("3d/camera/bt_cam_skill_face.c3b", own) cameraShake(1, 1, 0, 0.2) cameraPush(0.2, 0.1, 0.1)
wait(0.1)
cameraSystemAnimation() cameraReset() keepAngle() offsetAngleY(getAngle(own, target))
fadeOut(0.1) fadeIn(0.1, 1, 1, 1, 1) feedbackBlur(2, 0.1, 1.1, 0.03, 100) visibleTurnCursor(true) outlineColor(own, 0xff0000)
cutin("ccbi/parts/battle/cutin/BattleSkillCutin.ccbi") showSkillName() showTag(own, "시험", 0xffffff)
bgm("sound/bgm/bgm_bt_pvp_01") se("se_bt_out_blow_01_s") voice(own, "battle_007") damageVoice(target) color(target, 0x8080ff, 0)

moveTo(target) animate(MOTION) animateElapsed(0.1) animateDuration(0.5) animateTarget(target, "6")
visibleMesh("body", true) visible(own, true)
weapon(own, MODEL, Bone_LHand) weaponAnimate(own, MOTION, Bone_LHand) weaponAnimateSpeed(own, 2, Bone_LHand)
wait(0.2)
animateDefault() moveToBase()

particleOffset(0, 10, 0) particleOffsetRotateY(90) particleRotate(0, 0, 45) particleSpeed(2) particleFollow(false)
particleLife(0.3) particleFadeIn(0.1) particle(all, EFFECT)
bulletOffset(0, 50, 0) bulletOffsetDst(0, 10, 0) bulletRotate(0, 90, 0) bulletCurve(0, 100, 0.5) bulletTween(TWEEN_EASE_OUT)
bulletFadeIn(0.1) bulletEndParticle(EFFECT) bullet(all, EFFECT, 0.2)
bulletAnim(MOTION) bulletAnimSpeed(2) bulletJump(50) bulletSwapPosition() bulletLife(0.4, 0.1) bulletStay(0.1, 0.1, 0, 0, 50)
bullet(ENEMY_CENTER, MODEL, 0.2)
wait(0.3)

isBoss(target) getBossCharacterId() getCharacterId(random) getCharacterIdList(friend) getRandomCharacterIdList(enemy)
getSortedCharacterIdList(enemy, alive, hp, ascend) getTargetCharacterIdList(all) getRandomTargetCharacterIdList(all)
getElement() getStyle(own) getTotalDamaged(all) getSkillIndex(own, "attack_one") canFaceCutin() getCurrentSkillTurn()
getUserValue(own, "none")

setDamageCut(target, ELEM_ALL, 0.1) addExtendDamage(target, 5) addHealEnhance(own, 0.1) setDamageAnim(DAMAGE_ANIM_HIT_LEFT)
addTemporaryParam(own, attack, 1) addTParam(own, attack, 1) addParam(own, defense, 1) setParam(own, speed, getParam(own, speed))
forceHit() forceHardHit() forceCritical() hitstop(2) ignoreDamageCut()
damage(target, dAttack, 0.1, dHpMax, 0.01) damagePure(target, 1) reflect(target, 1) counter(target) heal(own, 1) revive(own, 1)
getAttackResult_PerformerID() getAttackResult_ElementType() getAttackResult_IsCritical() getAttackResult_NumCritical()
getAttackResult_NumDefeat() getAttackResult_DefeatedCharacterIdList() getAttackResult_TotalDamage() getAttackResult_Damage()
setAttackResult_Value("key", 1) getAttackResult_Value("key")

tryDebuf(50) damageStatus(target, BURN, 1) damageStatusDelete(target, BUF)
for type = ATTACK_UP, BRAND do statusFix(all, type, 2) wait(0) statusDeleteFix(all, type) end
status(all, ATTACK_UP, 1) statusForce(all, DEFENSE_UP, 1) statusCount(all, BUF) getStatusIdList(all)
statusSteal(all, BUF, 1) statusStealForce(all, BUF, 1) statusStealFix(all, BUF) statusDelete(own, DEBUF) statusDeleteForce(own, BUF)
addImmunity(own, BURN) immunityAll() immunityToIcon() immunityToStun() immunityToDamage() immunityToUnit(BRAND)
hasImmunityToStun(own)

obtainTurn(own) addCurrentSkillTurn() addSkillTurn(own, -1) extendSkillTurn(target, 1) skipActiveSkillCharge() waitTurnAction(0.1)
reservedPerformSKill(own, "attack_one") cover(1)

local report, count = setUserValue, 0
for _ in game.pairs(called) do count = count + 1 end
report(own, "functionsCalled", count)
