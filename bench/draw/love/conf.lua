function love.conf(t)
  t.identity = "velomir-bench"
  t.window.width, t.window.height = 720, 1280
  t.window.vsync = 0
  t.modules.audio, t.modules.sound, t.modules.physics, t.modules.joystick = false, false, false, false
end
