import type { IBufferCell } from "@xterm/xterm"

/**
 * All that a cell shows: a letter with its accents, a joined emoji, a flag. The cell's code would be
 * only the last of these characters. Empty for the second half of a wide one.
 */
export function cellText(cell: IBufferCell): string {
  const text = cell.getChars()
  if (text === "") return cell.getWidth() === 0 ? "" : " "
  return text < " " ? " " : text
}
