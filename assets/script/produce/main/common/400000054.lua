-- The water bucket.

setBg(bg_meadow)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("물통이 유난히 무겁다. 끙끙대며 언덕을 다 올라 뚜껑을 열었다.")
setCharacter(L, 0, surprisedA)
setSpeaker(L)
speak("거북이?! 너 언제부터 타고 있었어?")
reward(1)
statusChange(fin)
