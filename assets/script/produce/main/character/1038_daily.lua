-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 103802, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("이 책, 반납일이 사십 년 전이에요. 바다 밑에서는 금방인데.")
choice("대신 들고 간다", "같이 마저 읽는다")
if getChoiceResult() == 1 then
    setCharacter(R, 103802, smileA)
    speak("전집이라고 말하는 걸 잊었네요.")
else
    setCharacter(R, 103802, smileA)
    setSpeaker(R)
    speak("결말은… 아, 그렇게 되는군요. 빌리길 잘했어요.")
end
reward(getChoiceResult())
statusChange(fin)
