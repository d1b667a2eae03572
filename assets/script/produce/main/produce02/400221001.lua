-- The monsters are gone, and those beaten are counted.

setBg(bg_training)
title()
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("가마가 조용해졌네. 어디, 몇 마리나 잡았는지 볼까악?")
local beaten = getBeatKegareCount()
showKegareScore(beaten)
if beaten >= 15 then
    setCharacter(R, 200401, surprisedA)
    speak("마을 신기록이다까악! 네 이름을 모루에 새겨야겠어!")
    reward(1)
elseif beaten >= 8 then
    setCharacter(R, 200401, smileA)
    setSpeaker(R)
    speak("훌륭해! 올겨울 빨래는 새하얗겠는걸?")
    reward(2)
else
    setCharacter(R, 200401, relaxA)
    setSpeaker(R)
    speak("나머지는 내가 빗자루로 쓸어 냈어까악.")
    reward(3)
end
hideKegareScore()
statusChange(fin)
