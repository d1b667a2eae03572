-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100701, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100701, angryA)
setSpeaker(R)
speak("한 곡 출까? 넘어지는 쪽이 지는 거야.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
