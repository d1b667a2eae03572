-- Before the final and the extra battle.

setBg(bg_arena)
title()
setCharacter(R, 200801, normalA)
animateCharacter(R, fadeIn)
startAnimation()

if hasSeed() then
    setCharacter(R, 200801, smileA)
    setSpeaker(R)
    speak("무지개 다리를 건넌 분이군요. 이번 시합은 부전승입니다!")
    matchExp()
    return
end

if getNextProdcueBattleType() == extraMatch then
    setCharacter(R, 200801, surprisedA)
    setSpeaker(R)
    speak("종이 또 울립니다! 백 년 만의 신라전입니다!")
else
    setCharacter(R, 200801, smileA)
    setSpeaker(R)
    speak("결승의 종이 울립니다! 이 날을 위해 달려오셨지요.")
end
local companions = select("#", aboveEvaluationCharacterIdList(0))
if companions > 0 then
    narrate("함께 수행한 동료 " .. companions .. "명이 곁에 섰다.")
end
setCharacter(R, 200801, normalA)
setSpeaker(R)
speak("마지막 상대를 골라 주십시오.")
selectBattleDifficulty()
