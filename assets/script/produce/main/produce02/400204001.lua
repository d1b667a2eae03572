-- Helping at the bellows heats the gauge.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("대장장이가 풀무를 맡기고는 밥을 먹으러 가 버렸다.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("불을 꺼뜨릴 수는… 없지!")
addSpartaValue(15)
reward(1)
statusChange(fin)
