-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100601, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100601, angryA)
setSpeaker(R)
speak("다치시면 끝나고 제가 봐 드릴게요.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
