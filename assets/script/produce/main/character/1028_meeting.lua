-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 102801, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 102801, smileA)
setSpeaker(R)
speak("너 세 보인다! 나랑 한판… 아, 같은 편이지.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
