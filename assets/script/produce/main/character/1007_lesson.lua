-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 100701, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("모래는 잡으려 하면 빠져나가. 너도 그렇게 움직여.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
