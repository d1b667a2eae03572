-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 102501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 102501, smileA)
setSpeaker(R)
speak("밭일이랑 수행은 똑같아. 매일 나오는 사람이 이겨!")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
