-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 201401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 201401, angryA)
setSpeaker(R)
speak("지나던 길이오. 한 수 청하겠소.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
