-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 103802, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 103802, smileA)
setSpeaker(R)
speak("…책 읽는 동안 옆에 있는 건 괜찮아요.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
