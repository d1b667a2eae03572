-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100501, angryA)
setSpeaker(R)
speak("눈 깜빡이지 마. 그 사이에 끝나니까!")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
