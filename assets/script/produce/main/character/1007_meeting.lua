-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100701, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100701, smileA)
setSpeaker(R)
speak("걸음걸이를 보면 사람을 알아. 넌 꽤 마음에 들어.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
