-- The first day of the tutorial's run.

setBg(bg_training)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 200401, smileA)
setSpeaker(R)
speak("어서 와, name! 여기가 수행장이야까악!")
setCharacter(R, 200401, normalA)
speak("수행으로 포인트를 모아 능력을 키우면 어엿한 배틀 캐릭터가 될 수 있어.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("뭐부터 하면 되죠?")
setSpeaker(R)
speak("우선 몸부터 움직여 봐! 설명은 땀 좀 흘린 다음이야까악!")
