-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100601, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100601, smileA)
setSpeaker(R)
speak("무릎 까졌죠? 숨겨도 다 보여요.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
