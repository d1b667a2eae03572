-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 100501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("식당까지 지붕으로 가면 열두 걸음이야. 올래?")
choice("따라 뛴다", "아래에서 받아 준다")
if getChoiceResult() == 1 then
    setCharacter(R, 100501, smileA)
    speak("처음인데 기와를 두 장밖에 안 깼네!")
else
    setCharacter(R, 100501, smileA)
    setSpeaker(R)
    speak("안 떨어진다니… 까아! 고, 고마워.")
end
reward(getChoiceResult())
statusChange(fin)
