-- The scene of ../main.cpp, measured in the same way. Cards come from the same atlas page, which LÖVE joins to
-- one batch; labels are drawn in whichever of its two ways is the faster one here.
--   love . <folder of the pictures> <font file> <file of the cards: one "x y width height" a line>
local CARDS, MOVING, FRAMES = 52, 7, 300
local page, background, font
local cards, texts = {}, {}
local labels = {"03:25", "1,250", "$12.40", "Best 8,420", "Lv 12", "Score", "1,240", "Time",
                "Moves", "64", "31 / 50", "2", "1", "0:45", "3", "5",
                "Games", "Themes", "Hint", "Undo", "Tasks", "3", "Spin", "Redeem",
                "Daily", "2", "Rocket", "Magic", "+50", "x2"}
local frameNumber = 0

local function readFile(path)
  local file = assert(io.open(path, "rb"))
  local bytes = file:read("*a")
  file:close()
  return love.filesystem.newFileData(bytes, path:match("[^/]*$"))
end

function love.load(arguments)
  page = love.graphics.newImage(love.image.newImageData(readFile(arguments[1] .. "/page0.png")))
  font = love.graphics.newFont(readFile(arguments[2]), 26)
  love.graphics.setFont(font)
  for line in io.lines(arguments[3]) do
    local x, y, width, height = line:match("(%S+) (%S+) (%S+) (%S+)")
    cards[#cards + 1] = love.graphics.newQuad(x, y, width, height, page:getDimensions())
  end
  background = love.graphics.newImage(love.image.newImageData(readFile(arguments[1] .. "/page1.png")))
  for i, label in ipairs(labels) do texts[i] = love.graphics.newText(font, label) end
end

local function update(frame)
  frameNumber = frame
  labels[1] = string.format("%02d:%02d", math.floor(frame / 60), frame % 60)
  texts[1]:set(labels[1])
end

local function draw(usesTexts)
  local graphics, sin = love.graphics, math.sin
  graphics.draw(background, 0, 640 - background:getHeight() / 2)
  for i = 0, CARDS - 1 do
    local shift = i < CARDS - MOVING and 0 or 8 * sin(frameNumber * 0.05 + i)
    graphics.draw(page, cards[i + 1], 12 + i % 7 * 100 + shift, 354 + math.floor(i / 7) * 45 + shift)
  end
  graphics.setColor(1, 0.97, 0.92)
  for i = 0, #labels - 1 do
    local x, y = 20 + i % 3 * 230, 20 + math.floor(i / 3) * 32
    if usesTexts then graphics.draw(texts[i + 1], x, y) else graphics.print(labels[i + 1], x, y) end
  end
  graphics.setColor(1, 1, 1)
end

-- Other programs disturb some frames, so the one that a tenth of the frames beat counts.
local function measureFrame(usesTexts, times, isClipped)
  local took = {}
  for frame = 0, FRAMES - 1 do
    local start = love.timer.getTime()
    update(frame)
    love.graphics.origin()
    love.graphics.clear()
    if isClipped then love.graphics.setScissor(0, 0, 1, 1) end
    for _ = 1, times do draw(usesTexts) end
    love.graphics.setScissor()
    love.graphics.present()
    took[#took + 1] = (love.timer.getTime() - start) * 1000
  end
  table.sort(took)
  return took[FRAMES / 10]
end

local function measure(usesTexts)
  measureFrame(usesTexts, 1, false)
  local whole = measureFrame(usesTexts, 1, false)
  local once, often = measureFrame(usesTexts, 1, true), measureFrame(usesTexts, 21, true)
  return whole, (often - once) / 20
end

function love.run()
  love.load(love.arg.parseGameArguments(arg))
  return function()
    local printed, printedHandOver = measure(false)
    local kept, keptHandOver = measure(true)
    print(string.format("%.4f %.4f", math.min(printed, kept), math.min(printedHandOver, keptHandOver)))
    io.stderr:write(string.format("print %.4f %.4f, texts %.4f %.4f\n", printed, printedHandOver, kept, keptHandOver))
    return 0
  end
end
