-- Only when both Serin and Lukan have come along.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100201, normalA)
animateCharacter(R, fadeIn)
startAnimation()

narrate("세린의 칼과 루칸의 방패, 어느 쪽이 센지 말다툼이 붙었다.")
setSpeaker(R)
speak("말로는 끝이 안 난다. name, 가운데 서 봐라.")
setCharacter(L, 0, surprisedA)
setSpeaker(L)
speak("왜 내가 가운데야?!")
reward(1)
statusChange(fin)
