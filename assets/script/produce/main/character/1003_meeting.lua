-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100301, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100301, smileA)
setSpeaker(R)
speak("네 발소리, 박자가 좋다! 반주해도 돼?")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
