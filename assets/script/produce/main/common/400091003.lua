-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100301, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100301, angryA)
setSpeaker(R)
speak("한 곡 끝나기 전에 끝내 줄게!")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
