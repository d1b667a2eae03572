-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 100401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("주먹은 쥐는 것보다 언제 펼지가 어렵다. 잘 봐라.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
