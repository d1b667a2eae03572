-- The master takes a pupil, which opens the special training.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 201001, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("자세가 엉망이군. …고칠 맛이 나겠어. 오늘부터 내 제자다.")
setCharacter(L, 0, surprisedA)
setSpeaker(L)
speak("자, 잘 부탁드립니다, 스승님!")
setMasterFlag(true)
reward(1)
statusChange(advance)
