-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 104002, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 104002, angryA)
setSpeaker(R)
speak("하늘에서 보면 네 다음 수가 다 보여.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
