-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 103802, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 103802, angryA)
setSpeaker(R)
speak("깊은 곳에서는 소리가 나지 않아요. 조용히 끝내죠.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
