-- A match is won.

setBg(bg_arena)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("심판이 손을 들어 올렸다. 함성은 조금 늦게 들렸다.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("이겼다… 수행은 거짓말을 안 하는구나.")
reward(1)
