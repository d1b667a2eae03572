-- The judge has watched a training.

setBg(bg_training)
title()
setCharacter(R, 201501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("하던 대로 하라. 나는 없는 사람이다.")
if hasSpecialSkill() then
    speak(enabledSpecialSkillLevelup() and "오의를 익혔군. 더 갈고닦을 수 있겠다." or "오의를 익혔군.")
elseif worthSpecialSkillDiscount(false) then
    speak("아직 꺼내지 않은 기술이 있는 눈이군.")
end
local grade = inspectionResult()
if grade == 1 or grade == 2 then
    setCharacter(R, 201501, smileA)
    speak("…수첩의 칸이 모자라는군.")
elseif grade == 3 or grade == 4 then
    setCharacter(R, 201501, normalA)
    setSpeaker(R)
    speak("틀은 잡혔다. 쌓은 것을 힘으로 바꾸는 일을 미루지 마라.")
else
    setCharacter(R, 201501, sadA)
    setSpeaker(R)
    speak("아직 적을 것이 없다. 다음에 다시 보지.")
end
