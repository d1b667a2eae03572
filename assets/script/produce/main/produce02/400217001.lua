-- The monsters appear.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 200401, surprisedA)
setSpeaker(R)
speak("큰일이다까악! 가마에서 케가레가 새어 나와 수행장마다 들러붙었어!")
setCharacter(L, 0, angryA)
setSpeaker(L)
speak("수행하는 김에 쓸어 버릴게요. 닷새면 돼요!")
setAppearMonsterFlag()
statusChange(fin)
