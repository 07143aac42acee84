/**
 * The names that a system-wide key listener gives the keys. Keys that write go by their place on a US
 * keyboard, on Windows by the virtual key that the layout gives them.
 */
const writingKeys: readonly (readonly [name: string, domCode: string, windowsVkey: string])[] = [
  ...Array.from("ABCDEFGHIJKLMNOPQRSTUVWXYZ", (letter) => key(letter, `Key${letter}`, letter)),
  ...Array.from("0123456789", (digit) => key(digit, `Digit${digit}`, digit)),
  key("MINUS", "Minus", "OEM_MINUS"),
  key("EQUAL", "Equal", "OEM_PLUS"),
  key("BRACKET LEFT", "BracketLeft", "OEM_4"),
  key("BRACKET RIGHT", "BracketRight", "OEM_6"),
  key("SEMICOLON", "Semicolon", "OEM_1"),
  key("QUOTE", "Quote", "OEM_7"),
  key("BACKQUOTE", "Backquote", "OEM_3"),
  key("BACKSLASH", "Backslash", "OEM_5"),
  key("COMMA", "Comma", "OEM_COMMA"),
  key("PERIOD", "Period", "OEM_PERIOD"),
  key("SLASH", "Slash", "OEM_2"),
  key("INTL BACKSLASH", "IntlBackslash", "OEM_102")
]

function key(name: string, domCode: string, vkey: string) {
  return [name, domCode, `VK_${vkey}`] as const
}

export const LISTENER_NAME_TO_DOM_CODE: ReadonlyMap<string, string> = new Map(
  writingKeys.map(([name, domCode]) => [name, domCode])
)
export const LISTENER_NAME_TO_WINDOWS_VKEY: ReadonlyMap<string, string> = new Map(
  writingKeys.map(([name, , vkey]) => [name, vkey])
)

/** The keys that are the same on all layouts, by their names in accelerators. */
export const LISTENER_TO_KEY: ReadonlyMap<string, string> = new Map([
  ...[
    "Space",
    "Tab",
    "Enter",
    "Escape",
    "Backspace",
    "Delete",
    "Insert",
    "Home",
    "End",
    "PageUp",
    "PageDown",
    "Up",
    "Down",
    "Left",
    "Right",
    "PrintScreen",
    "NumAdd",
    "NumSubtract",
    "NumMultiply",
    "NumDivide",
    "NumDecimal",
    "NumEnter"
  ].map((label) => [label.toUpperCase(), label] as const),
  ...Array.from({ length: 10 }, (_, digit) => [`NUM${digit}`, `Num${digit}`] as const),
  ...Array.from({ length: 24 }, (_, index) => [`F${index + 1}`, `F${index + 1}`] as const)
])

export const LISTENER_TO_MODIFIER: ReadonlyMap<string, string> = new Map([
  ["FN", "Fn"],
  ...["Ctrl", "Alt", "Shift", "Super"].flatMap((modifier) => [
    [`LEFT ${modifier.toUpperCase()}`, `Left${modifier}`] as const,
    [`RIGHT ${modifier.toUpperCase()}`, `Right${modifier}`] as const
  ])
])

export const MOUSE_EVENT_NAMES: ReadonlySet<string> = new Set([
  "MOUSE LEFT",
  "MOUSE RIGHT",
  "MOUSE MIDDLE",
  "MOUSE BACK",
  "MOUSE FORWARD"
])
