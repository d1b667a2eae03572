-- After the third round, at the end of the bridge: the drops become points.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

setCharacter(L, 0, smileA)
setSpeaker(L)
speak("건넜다! 구름 위를 끝까지 걸었어!")
narrate("모아 온 무지개 물방울이 빛난다. 어느 힘으로 바꿀까?")
rewardRainbow()
