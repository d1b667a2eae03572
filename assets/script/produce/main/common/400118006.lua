-- Running in the storm.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

setCharacter(L, 0, angryA)
setSpeaker(L)
speak("맞바람이면 제자리에서도 달릴 수 있어!")
narrate("돌아오는 길에는 신기록이 나왔다.")
reward(1)
statusChange(fin)
