-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 102801, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("또 부러졌어. 올해만 열한 자루째야.")
choice("맨손으로 상대한다", "같이 사과하러 간다")
if getChoiceResult() == 1 then
    setCharacter(R, 102801, smileA)
    speak("어? 칼이 없으니까 발이 보이네!")
else
    setCharacter(R, 102801, smileA)
    setSpeaker(R)
    speak("대장간 아저씨가 단골이라고 차를 줬어.")
end
reward(getChoiceResult())
statusChange(fin)
