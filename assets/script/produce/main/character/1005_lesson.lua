-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 100501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("빨리 가려고 하지 마. 먼저 가 있는 거야!")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
