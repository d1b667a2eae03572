-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100401, angryA)
setSpeaker(R)
speak("살살은 못 한다. 미안하다.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
