-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 100201, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("도시락을 너무 많이 쌌다. …늘 그렇듯이.")
choice("들고 뛰어 준다", "같이 먹는다")
if getChoiceResult() == 1 then
    setCharacter(R, 100201, smileA)
    speak("오 인분을 들고 그 속도라니.")
else
    setCharacter(R, 100201, smileA)
    setSpeaker(R)
    speak("잘 먹는 녀석은 믿을 수 있지.")
end
reward(getChoiceResult())
statusChange(fin)
