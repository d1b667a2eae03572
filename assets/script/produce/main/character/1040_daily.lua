-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 104002, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("나는 건 괜찮은데 사다리는 무서워. 발이 닿아 있잖아!")
choice("사다리를 잡아 준다", "대신 올라간다")
if getChoiceResult() == 1 then
    setCharacter(R, 104002, smileA)
    speak("세 칸 올랐어! 신기록이야!")
else
    setCharacter(R, 104002, smileA)
    setSpeaker(R)
    speak("어때, 높은 데 바람 좋지?")
end
reward(getChoiceResult())
statusChange(fin)
