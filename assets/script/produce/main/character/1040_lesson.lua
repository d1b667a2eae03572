-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 104002, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("길은 땅에만 있는 게 아니야. 막히면 고개를 들어.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
