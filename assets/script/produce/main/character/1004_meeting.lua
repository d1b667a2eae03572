-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100401, smileA)
setSpeaker(R)
speak("…토반이다. 무거운 건 나한테 맡겨라.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
