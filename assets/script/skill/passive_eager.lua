-- Starts with a gauge 30 % full, and is 25 % faster below half health.
function STARTUP()
    addParam(own, gauge, GAUGE_MAX * 0.3)
end

function GAUGE()
    if getParam(own, hpRate) < 0.5 then addTemporaryParam(own, speed, getParam(own, speed) * 0.25) end
end
