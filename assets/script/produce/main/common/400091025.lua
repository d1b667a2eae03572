-- The leader of the enemies steps forward.

setBg(bg_arena)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 102501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 102501, angryA)
setSpeaker(R)
speak("둘 다 힘내자! 이기는 건 나지만!")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행한 만큼 보여 주겠어.")
