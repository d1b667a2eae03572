-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100101, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100101, smileA)
setSpeaker(R)
speak("같이 달릴래? 해 뜨기 전이 제일 조용하거든.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
