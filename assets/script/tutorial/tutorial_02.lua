-- The first battle: four turns in which Hargen says what to tap, and a second chance for whoever still manages to lose.
local RAKAN, HARGEN = getPlayerCharacterId(0), getPlayerCharacterId(1)
local ELONA, ISLE = getPlayerCharacterId(2), getPlayerCharacterId(3)
local LEFT, BOSS, RIGHT = getEnemyCharacterId(0), getEnemyCharacterId(1), getEnemyCharacterId(2)
local TEACHER = 201001
local USUAL, SMILE, SERIOUS = 1, 6, 7

-- The speeds fix the order: Rakan, Elona, the boss, Isle, Hargen. Elona's wave is sure to end the small ones, and
-- Hargen's blow the boss.
local function setPower(id, hp, attack, speed)
  btCharacterPower(id, hp, attack, 100, speed, 0, 50, 100, 0)
end
setPower(RAKAN, 3000, 200, 130)
setPower(ELONA, 2400, 900, 120)
setPower(BOSS, 4200, 800, 110)
setPower(ISLE, 2600, 300, 100)
setPower(HARGEN, 2800, 4200, 90)
setPower(LEFT, 450, 100, 60)
setPower(RIGHT, 450, 100, 60)
btSetPreferentialSkill(BOSS, 1)
btDisableContinue()

local function say(text)
  setOtherSpeaker(TEACHER)
  speak(text)
end

-- Holds for the next turn of the party. Without arguments the player is free.
local function guide(skill, skillText, target, targetText, expression)
  btSetUserValue("ForceTargetSkillIndex", tostring(skill or -1))
  btSetUserValue("ForceTargetSkillText", skillText or "")
  btSetUserValue("ForceTargetSkillTextExpression", tostring(expression or USUAL))
  btSetUserValue("ForceTargetCharacterIndex", tostring(target or -1))
  btSetUserValue("ForceTargetCharacterText", targetText or "")
  btSetUserValue("ForceTargetCharacterTextExpression", tostring(SMILE))
end

local function afterTurn(turn)
  while btGetTurn() < turn and btGetState() & (STATE_WIN + STATE_LOSE) == 0 do wait(0) end
  btWaitState(STATE_BATTLE + STATE_WIN + STATE_LOSE)
end

btPauseStateMachine(true)
bgm("sound/bgm/bgm_bt_quest_01")
btGroupVisible(friend, false)
btCamera("3d/camera/bt_cam_boss_in.c3b", BOSS)
forceWait(0.8)
btCharacterAnim(BOSS, "3d/anim/battle/mt028001_bt_buff.c3b", true)
btParticle(BOSS, "ef_bt_blast_fire.bmb")
forceWait(1.2)
btCharacterAnimDefault(BOSS)
say("그라움이 깨어났구나.\n겁낼 것 없다. 내가 이르는 대로만 하거라.")
outTextBox()
btVisibleAll()
btCameraDefault()
guide(0, "노란 게이지가 차면 차례가 온다.\n「송곳니 치기」를 누르거라.", 0, "다음은 상대다.\n왼쪽의 몽실이를 노려라.")
btPauseStateMachine(false)

afterTurn(1)
guide(3, "불은 물에 약하지.\n「바다의 마지막 장」을 쓰거라.", 1, "적 전체를 치는 스킬이다.\n그대로 누르면 된다.")
afterTurn(2)
guide(2, "모두 다쳤구나.\n「하늘 이슬」로 회복하자.", 1, "강한 스킬은 한 번 쓰면\n몇 턴을 기다려야 한다.", SERIOUS)
afterTurn(4)
guide(1, "마무리는 내가 하마.\n「꾸짖음」을 누르거라.", 1, "「유리」가 뜬 그라움을 노려라!", SERIOUS)
afterTurn(5)
guide()

btWaitState(STATE_WIN + STATE_LOSE)
while btGetState() == STATE_LOSE do
  btPauseStateMachine(true)
  say("아직 끝나지 않았다. 일어나거라!\n이번에는 내 힘을 빌려주마.")
  outTextBox()
  btTutorialRetry()
  btVisibleUI(true)
  btPauseStateMachine(false)
  btWaitState(STATE_WIN + STATE_LOSE)
end
