-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 100101, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("긴장되면 심호흡을 세 번 해. 난 네 번째에 꼭 딸꾹질이 나서.")
choice("같이 숨을 고른다", "네 번 해 보라고 한다")
if getChoiceResult() == 1 then
    setCharacter(R, 100101, smileA)
    speak("거봐, 어깨가 내려갔지?")
else
    setCharacter(R, 100101, smileA)
    setSpeaker(R)
    speak("딸꾹! …너 진짜!")
end
reward(getChoiceResult())
statusChange(fin)
