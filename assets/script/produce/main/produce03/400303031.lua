-- After the third round, at the end of the bridge: the drops become points.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

setCharacter(L, 0, sadA)
setSpeaker(L)
speak("마지막 한 판을 놓쳤어. 그래도 빈손은 아니야.")
narrate("모아 온 무지개 물방울이 빛난다. 어느 힘으로 바꿀까?")
rewardRainbow()
