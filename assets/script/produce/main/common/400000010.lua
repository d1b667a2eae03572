-- The fighting spirit ends.

setBg(bg_training)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("며칠을 타오르던 가슴속 불이 잦아들었다.")
setCharacter(L, 0, relaxA)
setSpeaker(L)
speak("후우… 이제야 다리가 아프네.")
cancelFightingSpirit()
