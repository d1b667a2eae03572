-- Waiting out the rain.

setBg(bg_village)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("소나기를 피해 처마 밑에 섰다. 낙숫물이 댓돌에 홈을 파 놓았다.")
setSpeaker(L)
speak("한 방울씩이라도, 같은 자리에.")
reward(1)
statusChange(fin)
