-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 100101, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("새벽은 한 번에 밝지 않아. 칼끝도 그렇게, 천천히 오다가 단숨에.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
