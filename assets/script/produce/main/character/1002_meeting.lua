-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100201, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100201, smileA)
setSpeaker(R)
speak("뒤는 내가 막는다. 넌 앞만 봐라.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
