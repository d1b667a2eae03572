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
-- This pays the draft's points. `draftResult` would pay them again.
draftResultAnim()
speak("순번은 순번일 뿐이다. 평가만큼 포인트를 얹었으니 받아 두어라.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("여기서 켠 불은 어디에 가도 꺼뜨리지 않겠습니다.")
reward(1)
statusChange(fin)
