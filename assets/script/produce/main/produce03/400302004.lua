-- The first training on the bridge.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

setCharacter(L, 0, surprisedA)
setSpeaker(L)
speak("정말 밟을 수 있어! 걸을 때마다 물방울이 맺혀.")
narrate("세 걸음마다 상대가 기다린다. 여러 기운이 모일수록 다리는 오래간다.")
reward(1)
