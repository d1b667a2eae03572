-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 100201, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("버티는 건 멈춰 있는 게 아니다. 밀려온 만큼 돌려보내는 거다.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
