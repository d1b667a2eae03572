-- The limit training opens.

setBg(bg_training)
title()
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("쉬지 않고 수행하면 몸이 달아올라. 반쯤 달아오르면 극한특훈을 할 수 있어!")
speak("끝까지 달아오르면 저절로 터진다까악! 쉬면 절반이 식으니까 때를 잘 노려 봐.")
setReleasedLimitTrainingFlag()
statusChange(fin)
