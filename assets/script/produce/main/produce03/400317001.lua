-- The conversion of points opens.

setBg(bg_training)
title()
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("이 돌에 날씨를 가득 담으면 쌓은 힘을 다른 힘으로 바꿔 줘.")
speak("무지개를 부를지 돌에 쓸지는 네가 골라 봐까악!")
activateRainbowPointConverter()
statusChange(fin)
