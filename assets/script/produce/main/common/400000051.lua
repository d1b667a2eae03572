-- A morning on the stairs. It may come again.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("수행장 뒤 돌계단은 셀 때마다 수가 다르다.")
setSpeaker(L)
speak("삼백열둘, 삼백열셋… 어제보다 늘었잖아!")
if random() <= 10 and training() then
    speak("…그런데 숨이 안 차네? 기초가 붙었나 봐.")
    levelupTraining()
end
reward(1)
