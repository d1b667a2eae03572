-- A training has risen a level.

setBg(bg_training)
setCharacter(R, 200401, smileA)
animateCharacter(R, fadeIn)
startAnimation()

local trainings = {"기초력", "완력", "지구력", "각력", "기술력", "집중력"}
local training = trainings[getLevelupTraining()] or "그"
setSpeaker(R)
speak(training .. " 특훈이 몸에 붙었네까악! 내일부터는 더 어려운 걸로 가자.")
