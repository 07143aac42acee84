/** A key of a shortcut, as accelerators name it. */
export interface ShortcutPart {
  readonly key: string
  readonly side?: "left" | "right"
}

/** "RightAlt+K" has the parts Alt, of the right side, and K. */
export function parseShortcut(accelerator: string | null): readonly ShortcutPart[] {
  if (!accelerator) return []
  return accelerator.split("+").map((part) => {
    const name = part.trim()
    const side = /^(Left|Right)(?=.)/.exec(name)?.[0]
    if (!side) return { key: name }
    return { key: name.slice(side.length), side: side === "Left" ? "left" : "right" }
  })
}

type Symbols = Readonly<Record<string, string>>

const macSymbols: Symbols = {
  CommandOrControl: "⌘",
  Cmd: "⌘",
  Command: "⌘",
  Meta: "⌘",
  Super: "⌘",
  Ctrl: "⌃",
  Control: "⌃",
  Alt: "⌥",
  Option: "⌥",
  Shift: "⇧",
  Fn: "fn",
  CapsLock: "⇪",
  Delete: "⌫",
  Backspace: "⌫",
  Enter: "↩\u{fe0e}",
  Return: "↩\u{fe0e}"
}

const otherSymbols: Symbols = {
  CommandOrControl: "Ctrl",
  Cmd: "Win",
  Command: "Win",
  Meta: "Win",
  Super: "Win",
  Control: "Ctrl",
  Option: "Alt",
  Delete: "Del",
  Return: "Enter"
}

/** What stands on the keys, where that is not their name. */
export const getModifierSymbols = (isMac: boolean): Symbols => (isMac ? macSymbols : otherSymbols)
