-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 103902, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 103902, angryA)
setSpeaker(R)
speak("여기까지 온 건 칭찬하마. 여기까지다.")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
