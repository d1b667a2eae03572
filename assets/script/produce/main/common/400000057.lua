-- An old manual in the library, with a little luck.

setBg(bg_room)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("서고 구석에서 먼지 쌓인 비전서를 찾았다.")
local luck = random()
if luck <= 3 then
    setCharacter(L, 0, surprisedA)
    setSpeaker(L)
    speak("이건 진짜야! 모든 특훈을 처음부터 다시 봐야겠어.")
    levelupAllTraining()
elseif luck <= 50 then
    setCharacter(L, 0, surprisedA)
    setSpeaker(L)
    speak("여백의 낙서가 본문보다 낫잖아! 당장 해 보자.")
    levelupRandomTraining(1, 1)
else
    setCharacter(L, 0, relaxA)
    setSpeaker(L)
    speak("「일찍 자고 많이 걸어라.」 …비전이 맞긴 하네.")
end
reward(1)
statusChange(fin)
