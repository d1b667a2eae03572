-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 100301, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("피리를 잃어버렸어. 바람이 불면 어디선가 소리는 나는데…")
choice("소리를 따라간다", "새로 깎아 준다")
if getChoiceResult() == 1 then
    setCharacter(R, 100301, smileA)
    speak("까치 둥지에 있었구나! 귀가 밝네.")
else
    setCharacter(R, 100301, smileA)
    setSpeaker(R)
    speak("음이 하나 모자라. 그래서 더 좋아.")
end
reward(getChoiceResult())
statusChange(fin)
