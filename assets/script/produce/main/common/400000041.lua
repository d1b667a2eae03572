-- The epilogue of every course: the draft.

setBg(bg_draft)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 201501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("그대의 수행을 처음부터 적어 두었다. 넘어진 횟수까지.")
speak("이제 각 도장의 평가를 전하겠다.")
draftResultAnim()
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("여기서 켠 불은 어디에 가도 꺼뜨리지 않겠습니다.")
reward(1)
statusChange(fin)
