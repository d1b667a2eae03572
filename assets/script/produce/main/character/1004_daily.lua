-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 100401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("움직일 수가 없다. 어깨에서 새가 잠들었다.")
choice("옆에서 같이 버틴다", "밥을 가져다준다")
if getChoiceResult() == 1 then
    setCharacter(R, 100401, smileA)
    speak("두 시간. 너도 바위 소질이 있다.")
else
    setCharacter(R, 100401, smileA)
    setSpeaker(R)
    speak("고맙다. 새 몫까지 챙겼구나.")
end
reward(getChoiceResult())
statusChange(fin)
