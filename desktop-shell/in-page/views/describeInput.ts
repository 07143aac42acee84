/*
 * Turns the DOM's mouse, wheel and key events into the plain records that ViewScreen reports for a
 * view. Both describers only read the event and keep no state; preventing it is left to the
 * caller.
 */
import type { ViewInput } from "./messages.ts"

type MouseInput = Extract<ViewInput, { kind: "mouse" }>
type KeyInput = Extract<ViewInput, { kind: "key" }>

/**
 * Pointer events and clicks have no entry, so they end as null.
 */
const mouseTypes: Readonly<Record<string, MouseInput["type"]>> = {
  mousedown: "mousePressed",
  mouseup: "mouseReleased",
  mousemove: "mouseMoved",
  wheel: "mouseWheel"
}
const buttonNames = ["left", "middle", "right", "back", "forward"] as const
const pixelsOfLine = 40

/** Null for events that the browser of the view makes by itself, such as clicks. */
export function describeMouse(
  event: MouseEvent,
  corner: { readonly x: number; readonly y: number }
): MouseInput | null {
  const type = mouseTypes[event.type]
  if (!type) return null
  // On release `buttons` has already lost the button let go, so `button` names it. Moves carry 0
  // there, which would read as left, hence the held ones.
  const isPress = type === "mousePressed" || type === "mouseReleased"
  const wheel = event instanceof WheelEvent ? event : null
  // A wheel that counts in lines is scaled: 3 lines become 120 pixels.
  const unit = wheel?.deltaMode === WheelEvent.DOM_DELTA_LINE ? pixelsOfLine : 1
  return {
    kind: "mouse",
    type,
    x: event.clientX - corner.x,
    y: event.clientY - corner.y,
    button: isPress ? (buttonNames[event.button] ?? "none") : heldButton(event.buttons),
    buttons: event.buttons,
    clickCount: isPress ? event.detail : 0,
    modifiers: modifiersOf(event),
    deltaX: (wheel?.deltaX ?? 0) * unit,
    deltaY: (wheel?.deltaY ?? 0) * unit
  }
}

/** Null for keys of an input method. */
export function describeKey(event: KeyboardEvent): KeyInput | null {
  if (event.isComposing || event.key === "Process" || event.key === "Dead") return null
  const isDown = event.type === "keydown"
  // With Alt Graph a character comes with both of them.
  const isCommand = (event.ctrlKey || event.metaKey) && !event.getModifierState("AltGraph")
  // Named keys such as "ArrowLeft" fail the pattern and type nothing; with the u flag an emoji
  // counts as one character.
  const text = event.key === "Enter" ? "\r" : /^.$/u.test(event.key) ? event.key : ""
  // Ctrl+C goes out as "rawKeyDown" without text, a plain c as "keyDown" with "c".
  const types = isDown && text !== "" && !isCommand
  return {
    kind: "key",
    type: isDown ? (types ? "keyDown" : "rawKeyDown") : "keyUp",
    key: event.key,
    code: event.code,
    text: types ? text : "",
    windowsVirtualKeyCode: event.keyCode,
    location: event.location,
    modifiers: modifiersOf(event),
    autoRepeat: event.repeat
  }
}

function heldButton(buttons: number): MouseInput["button"] {
  // With several held, left wins, then right: 6 gives "right".
  if (buttons & 1) return "left"
  if (buttons & 2) return "right"
  return buttons & 4 ? "middle" : "none"
}

function modifiersOf(event: MouseEvent | KeyboardEvent): number {
  const { altKey, ctrlKey, metaKey, shiftKey } = event
  // One bit each: Ctrl+Shift gives 2 + 8 = 10.
  return Number(altKey) + 2 * Number(ctrlKey) + 4 * Number(metaKey) + 8 * Number(shiftKey)
}
