-- The cat, part 3 of 3.

setBg(bg_village)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("고양이가 천천히 눈을 감았다 뜨고는 무릎에 올라왔다.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("이긴 건지 길든 건지 모르겠네.")
reward(3)
statusChange(fin)
