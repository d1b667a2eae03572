-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 100301, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("쉼표도 연주하는 거야. 친구가 숨 쉴 자리를 들어 봐.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
