-- The limit training opens.

setBg(bg_training)
title()
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("쉬지 않고 수행하면 몸이 달아오르네. 반쯤 달면 극한특훈을 할 수 있어.")
speak("끝까지 달구면 저절로 터지지. 쉬면 절반이 식으니 잘 재 보게.")
setReleasedLimitTrainingFlag()
statusChange(fin)
