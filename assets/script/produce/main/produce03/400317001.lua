-- The conversion of points opens.

setBg(bg_training)
title()
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("이 돌에 날씨를 가득 담으면 쌓은 힘을 다른 힘으로 바꿔 준다네.")
speak("무지개를 부를지 돌에 쓸지는 자네가 고르게.")
activateRainbowPointConverter()
statusChange(fin)
