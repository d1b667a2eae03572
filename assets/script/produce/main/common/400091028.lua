-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 102801, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 102801, angryA)
setSpeaker(R)
speak("오늘은 칼이 안 부러질 것 같은 예감이야!")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
