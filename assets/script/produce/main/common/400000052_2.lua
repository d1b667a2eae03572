-- The cat, part 2 of 3.

setBg(bg_village)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("그 고양이다. 오늘은 해가 기울 때까지 버텼다.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("방금 하품은 반칙이야!")
reward(2)
statusChange(advance)
