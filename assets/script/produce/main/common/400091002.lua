-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100201, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100201, angryA)
setSpeaker(R)
speak("파도는 벽을 못 넘는다. 너는 어떨까.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
