-- The final or the extra battle is lost.

setBg(bg_arena)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("은빛 메달에 얼굴이 비쳤다. 울 것 같은데, 웃고 있다.")
setSpeaker(L)
speak("다음에는 금빛에 비춰 볼 거야.")
reward(1)
