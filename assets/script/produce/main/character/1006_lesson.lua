-- After a special tag training: this companion teaches a skill.

setBg(bg_training)
title()
setCharacter(R, 100601, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("물은 제일 낮은 데부터 채워요. 제일 힘든 사람부터 보세요.")
narrate("몇 번이고 따라 하자, 어느 순간 몸이 먼저 움직였다.")
reward(1)
statusChange(fin)
