-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200601, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 200601, angryA)
setSpeaker(R)
speak("띠 색깔로 얕보면 큰코다칠걸!")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
