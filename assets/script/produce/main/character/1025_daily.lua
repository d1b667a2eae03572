-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 102501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("또 상대 팀을 응원해 버렸어… 열심히 하길래 그만.")
choice("더 크게 응원한다", "간식을 나눈다")
if getChoiceResult() == 1 then
    setCharacter(R, 102501, smileA)
    speak("목이 다 쉬었네! 속은 시원하다.")
else
    setCharacter(R, 102501, smileA)
    setSpeaker(R)
    speak("우리 밭 고구마야. 저쪽에도 갖다주자!")
end
reward(getChoiceResult())
statusChange(fin)
