-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 103802, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("수면이 아무리 거칠어도 바닥은 고요해요. 거기서 겨누세요.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
