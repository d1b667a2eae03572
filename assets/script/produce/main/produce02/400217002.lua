-- The first monsters are beaten.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("케가레는 한 대 맞자 재채기 같은 소리를 내며 흩어졌다.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("많이 모인 곳일수록 몸이 빨리 달아올라!")
reward(1)
