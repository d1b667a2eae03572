-- The master's special training. The skill is for a pupil who has earned it.

setBg(bg_forest)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 201001, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("폭포를 거슬러 올라라. 물고기도 하는 일이다.")
-- A trainer's skill makes the master easier to convince.
if getTargetEvaluation() >= getSpecialSkillSuccessRate(60, false) then
    narrate("해 질 녘, 스승의 기술이 손끝에 남았다.")
    reward(1)
else
    setCharacter(L, 0, sadA)
    setSpeaker(L)
    speak("아직은 흉내가 고작이야. 더 배우고 다시 오자.")
    reward(2)
end
