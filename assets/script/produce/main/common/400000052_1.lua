-- The cat, part 1 of 3.

setBg(bg_village)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("담장 위의 고양이와 눈이 마주쳤다. 먼저 깜빡이면 지는 것이다.")
setCharacter(L, 0, sadA)
setSpeaker(L)
speak("…졌다.")
reward(1)
statusChange(advance)
