-- The roof leaks.

setBg(bg_room)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("지붕이 일곱 군데에서 샌다. 그릇은 셋뿐이다.")
setCharacter(L, 0, surprisedA)
setSpeaker(L)
speak("왼쪽, 오른쪽, 또 왼쪽! …이것도 수행인가?")
reward(1)
statusChange(fin)
