-- The first day of the tutorial's run.

setBg(bg_training)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 200401, smileA)
setSpeaker(R)
speak("어서 오게, name! 여기가 수행장일세.")
setCharacter(R, 200401, normalA)
speak("수행으로 포인트를 모아 능력을 올리면 어엿한 배틀 캐릭터가 되지.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("뭐부터 하면 되죠?")
setSpeaker(R)
speak("우선 몸을 움직여 보세. 설명은 땀이 난 다음에!")
