-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 100701, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("모래 위 네 발자국 좀 봐. 왼쪽만 깊잖아.")
choice("고쳐서 다시 걷는다", "무늬라고 우긴다")
if getChoiceResult() == 1 then
    setCharacter(R, 100701, smileA)
    speak("그래, 이제 꽃무늬가 됐네.")
else
    setCharacter(R, 100701, smileA)
    setSpeaker(R)
    speak("아하하! 그 뻔뻔함도 재능이야.")
end
reward(getChoiceResult())
statusChange(fin)
