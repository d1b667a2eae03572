-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 102801, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("불티는 작아도 제일 먼저 튀어 나가. 망설일 틈을 태워 버려!")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
