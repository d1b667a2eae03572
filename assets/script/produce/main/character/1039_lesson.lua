-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 103902, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("이빨은 드러내기 전이 제일 무섭다. 기다릴 줄 알아라.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
