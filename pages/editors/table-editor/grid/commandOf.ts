import type { KeyboardEvent } from "react"

export type GridCommand =
  /** Rows down, and columns towards the end of the line. */
  | readonly [rows: number, columns: number]
  | "open"
  | "edit"
  | "clear"
  | "select"
  | "undo"
  | "redo"
  | "save"
  /** The key is the first letter of a new text. */
  | "type"

const arrows: Readonly<Record<string, readonly [rows: number, columns: number]>> = {
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
  ArrowLeft: [0, -1],
  ArrowRight: [0, 1]
}

const commands: Readonly<Record<string, GridCommand>> = {
  Enter: "open",
  F2: "edit",
  Delete: "clear",
  Backspace: "clear"
}

/** What a key does on a cell. `page`: the rows in view. */
export function commandOf(
  event: Pick<KeyboardEvent, "key" | "shiftKey" | "ctrlKey" | "metaKey" | "altKey">,
  isRtl: boolean,
  page: number
): GridCommand | null {
  const { key, shiftKey, altKey } = event
  const isCommand = event.ctrlKey || event.metaKey
  if (altKey) return null
  const arrow = arrows[key]
  if (arrow) {
    const [rows, columns] = arrow
    const steps = isCommand ? Infinity : 1
    return [rows && rows * steps, columns && columns * steps * (isRtl ? -1 : 1)]
  }
  if (key === "Home" || key === "End") {
    const steps = key === "Home" ? -Infinity : Infinity
    return [isCommand ? steps : 0, steps]
  }
  if (key === "PageUp" || key === "PageDown") return [key === "PageUp" ? -page : page, 0]
  if (isCommand) {
    const letter = key.toLowerCase()
    if (letter === "z") return shiftKey ? "redo" : "undo"
    if (letter === "y") return "redo"
    return letter === "s" && !shiftKey ? "save" : null
  }
  if (key === " " && shiftKey) return "select"
  return commands[key] ?? (key.length === 1 ? "type" : null)
}
