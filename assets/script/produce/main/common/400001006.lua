-- The extra battle is announced, and may be declined.

setBg(bg_villageDark)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("문틈에 검은 봉투가 끼워져 있다. 「우승하거든, 종 아래 남아라.」")
choice("도전을 받는다", "봉투를 태운다")
local accepted = getChoiceResult() == 1
if accepted then
    setCharacter(L, 0, angryA)
    setSpeaker(L)
    speak("신라전… 전설인 줄만 알았는데. 좋아, 기다려.")
else
    setCharacter(L, 0, normalA)
    setSpeaker(L)
    speak("지금은 눈앞의 시합만 보자.")
end
setShinraBattleFlag(accepted)
