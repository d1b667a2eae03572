-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 102501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("뿌리가 깊으면 바람은 부채질일 뿐이야. 발바닥에 힘!")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
