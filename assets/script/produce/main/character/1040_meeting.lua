-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 104002, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 104002, smileA)
setSpeaker(R)
speak("위에서 보니까 네가 제일 오래 남아 있더라.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
