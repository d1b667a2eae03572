-- After a training with the storm's visitor.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 201201, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 201201, smileA)
setSpeaker(R)
speak("바람 좋다! 날아가지 않고 내 뒤를 따라올 수 있겠나?")
if stormTrainingResult() then
    setCharacter(L, 0, smileA)
    setSpeaker(L)
    speak("바람에 기대니까… 오히려 편해요!")
    reward(1)
else
    narrate("세 걸음 만에 건초 더미까지 날아갔다.")
    reward(2)
end
