-- A companion's story in the tutorial's run. Both answers teach a skill.

setBg(bg_training)
title()
setCharacter(R, 100501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

idle()
setCharacter(R, 100501, smileA)
setSpeaker(R)
speak("아까부터 봤는데 너 소질 있다! 내 기술 하나 배워 볼래?")
choice("힘으로 부딪친다", "눈으로 훔친다")
if getChoiceResult() == 1 then
    setCharacter(R, 100501, surprisedA)
    speak("우왓, 한 번에 따라 했잖아!")
else
    setCharacter(R, 100501, smileA)
    setSpeaker(R)
    speak("보기만 하고 알았어? 제법인데!")
end
reward(getChoiceResult())
statusChange(fin)
