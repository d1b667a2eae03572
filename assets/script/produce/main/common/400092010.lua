-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 201001, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 201001, angryA)
setSpeaker(R)
speak("가르칠 것은 다 가르쳤다. 이제 받아 보아라.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
