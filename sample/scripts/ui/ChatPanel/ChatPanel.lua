-- Lists the chat messages, and sends text, emoticons, the player's position and voice.
local Chat = require "game.Chat"
local Panels = require "core.Panels"
local Text = require "core.Text"
local Widgets = require "core.Widgets"

local FACES = 5
local LINE_GAP = 8

-- In metres. Whoever has sent a place may still stand there.
local ROOM = 2

local ChatPanel = {}
local panel, list, words

local function close()
  Panels.close "ChatPanel"
end

ChatPanel.onEscKeyDown = Panels.back_key_handler(close)

local function go_to(map, x, z)
  if map ~= GameSceneManager.Instance.mapId then return LuaCallCS.ShowFloatTextByName "ChatElsewhere" end
  close()
  x, z = x / 100, z / 100
  local dx, dz = LuaCallCS.GetLocalPlayerPosX() - x, LuaCallCS.GetLocalPlayerPosY() - z
  local share = math.min(1, ROOM / math.sqrt(dx * dx + dz * dz))
  local near_x, near_z = x + dx * share, z + dz * share
  if not GameSceneManager.Instance.navigator:IsBlocked(near_x, near_z, true) then x, z = near_x, near_z end
  LuaCallCS.tLocalPlayerMoveTo(x, z)
end

local function link_tapped(line, link)
  if link.hrefType == Chat.VOICE then return Chat.play(line) end
  go_to(link.param1[0], link.param1[1], link.param1[2])
end

local function fill(widget, index)
  local line = Chat.lines[index]
  local label = Widgets.find(widget, "Text", "ChatInlineText")
  label:SetEmojiPrefab(Widgets.find(panel, "Box/Face").Transform)
  label:SetLinkStringCallBack(function(link) return Chat.voice_text(link.param1[0]) end)
  label:SetHrefCallBack(function(link) link_tapped(line, link) end)
  label:AddParam1(line.values)
  LuaCallCS.SetInLineText(widget, "Text", line.text)
  LuaCallCS.SetSizeDelta(widget, LuaCallCS.GetSizeDeltaWidth(widget), label.preferredHeight + LINE_GAP)
end

function ChatPanel.show()
  Chat.unread = 0
  list.m_DataStartIndex, list.m_DataEndIndex = Chat.first, Chat.last
  list:InitializeList(1)
  words:Activate()
end

-- Who reads older lines stays there, unless the new one is their own.
local function add_line(own)
  Chat.unread = 0
  list:ExpandEndIndex(Chat.last, own)
end

local function send()
  Chat.send(words.Value)
  words.Value = ""
  words:Activate()
end

function ChatPanel.awake(self)
  panel = self
  Widgets.on_click(panel, "Box/Close", close)
  words = Widgets.find(panel, "Box/Words", "InputField")
  Widgets.set_text(panel, "Box/Title", Text "ChatTitle")
  Widgets.set_text(panel, "Box/Send/Text", Text "ChatSend")
  Widgets.set_text(panel, "Box/Place/Text", Text "ChatPlace")
  Widgets.set_text(panel, "Box/Speak/Text", Text "ChatSpeak")
  Widgets.on_click(panel, "Box/Send", send)
  Widgets.on_return(words, send)
  Widgets.on_click(panel, "Box/Place", function()
    Chat.send_place()
    words:Activate()
  end)
  for face = 1, FACES do
    local path = "Box/Faces/Face" .. face
    LuaCallCS.AddUIEmotion(Widgets.find(panel, path .. "/Image"), face)
    Widgets.on_click(panel, path, function()
      words.Value = words.Value .. "[&" .. face .. "]"
      words:Activate()
    end)
  end
  local speak = Widgets.find(panel, "Box/Speak")
  LuaCallCS.AddOnDownListener(speak, function() Chat.start_recording(speak.Transform) end)
  LuaCallCS.AddOnUpListener(speak, Chat.stop_recording)
  list = Widgets.find(panel, "Box/List", "ChatLoopScroll")
  list:SetChildPrefab(Widgets.find(panel, "Box/Line").Transform)
  list:SetLoadFunction(fill)
  Chat.changed = add_line
end

-- A hidden panel is destroyed only after the next one has opened.
function ChatPanel.disable()
  Chat.changed = nil
end

return ChatPanel
