-- Text and voice messages. The chat panel lists them, and speakers nearby get a speech bubble.
local Text = require "core.Text"

-- Lines keep their numbers when the oldest ones are dropped.
local Chat = { lines = {}, first = 1, last = 0, unread = 0, changed = nil }

-- Another hero may belong to somebody else.
function Chat.begin_anew()
  Chat.lines, Chat.first, Chat.last, Chat.unread = {}, 1, 0, 0
end

-- One channel for the whole world.
local WORLD = 4
local MOST_LINES = 60

local OWN_COLOUR, NAME_COLOUR, WORDS_COLOUR = "#9CE08A", "#8CC4FF", "#E8EEF8"

-- The kinds of link in a message.
Chat.PLACE, Chat.VOICE = 1, 5

-- Angle and square brackets would be parsed as markup. What follows a line end could pass for somebody else's message.
local function plain(words)
  return (words:gsub("%c", " "):gsub("[<>]", { ["<"] = "‹", [">"] = "›" }))
end

-- Emoticons are the only markup that players may type.
local function without_links(words)
  return (words:gsub("%[([#$%%~!])", "(%1"))
end

local function add(msg, words, values)
  local own = msg.m_senderID == PlayerInfo.id
  local name = string.format("<color=%s>%s</color>", own and OWN_COLOUR or NAME_COLOUR, plain(without_links(msg.m_senderName)))
  local line = { sender = msg.m_senderID, text = name .. "<color=" .. WORDS_COLOUR .. ">  " .. words .. "</color>", values = values }
  Chat.last = Chat.last + 1
  Chat.lines[Chat.last] = line
  -- The open panel may still show the oldest ones.
  while not Chat.changed and Chat.last - Chat.first >= MOST_LINES do
    Chat.lines[Chat.first] = nil
    Chat.first = Chat.first + 1
  end
  if not own then Chat.unread = Chat.unread + 1 end
  if Chat.changed then Chat.changed(own) end
  return line
end

local function bubble(sender, words)
  local speaker = GameSceneManager.Instance:FindEntity(sender)
  words = words:gsub("%[.-%]", "")
  if speaker and words:match("%S") then
    PopDialogManager.Instance:TryGetFreeText(speaker.transform.GameObject, sender, words, LuaStructInit.GetColor(1, 1, 1, 1))
  end
end

function Chat.send(words)
  words = words:match("^%s*(.-)%s*$")
  if words ~= "" then message.send("U2GS_ChatInfo", { m_channelID = WORLD, m_content = words }) end
end

-- Sends a link with the player's position. Tapping it walks there.
function Chat.send_place()
  local scene = GameSceneManager.Instance
  local x, z = LuaCallCS.GetLocalPlayerPosX(), LuaCallCS.GetLocalPlayerPosY()
  message.send("U2GS_ChatInfo", {
    m_channelID = WORLD, m_content = "[#0]", m_p1_list = { scene.mapId, math.floor(x * 100), math.floor(z * 100), 0 },
  })
end

message.on("GS2U_ChatInfo", function(msg)
  local values = msg.m_p1_list or {}
  if #values == 4 and msg.m_content == "[#0]" then
    add(msg, "[#0]", values)
  else
    local words = without_links(plain(msg.m_content))
    add(msg, words, {})
    bubble(msg.m_senderID, words)
  end
end)

-- Voices

function Chat.start_recording(button)
  VoIPManager.Instance:StartRecord(button, WORLD, 0)
end

function Chat.stop_recording()
  if VoIPManager.Instance.RecordTag then VoIPManager.Instance:FinishRecord() end
end

function Chat.play(line)
  VoIPManager.Instance:PlayVoice(WORLD, line.sender, line.voice)
end

message.on("GS2U_VoiceChatInfo", function(msg)
  -- The sender's own message is already shown.
  if msg.m_senderID == PlayerInfo.id then VoIPManager.Instance:TryCacheLocalVoiceData(WORLD, msg.m_voiceKey) end
  local line = add(msg, "[!0]", { 1, msg.m_voiceSeconds })
  line.voice, line.pieces = msg.m_voiceKey, msg.m_voiceCount
end)

function Chat.voice_text(seconds)
  return Text("ChatVoice", seconds)
end

-- The number of packets of a voice message.
NewChatManager = {}
function NewChatManager.GetVoiceCount(key)
  for _, line in pairs(Chat.lines) do
    if line.voice == key then return line.pieces end
  end
  return 0
end

return Chat
