-- The master takes a pupil, which opens the special training.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 201101, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("차 한 잔 하고 가요. 마셨죠? 그럼 이제 내 제자예요.")
setCharacter(L, 0, surprisedA)
setSpeaker(L)
speak("자, 잘 부탁드립니다, 스승님!")
setMasterFlag(true)
reward(1)
statusChange(advance)
