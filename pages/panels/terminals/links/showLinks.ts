import type { ILinkHandler, Terminal } from "@xterm/xterm"
import { findUrls } from "./findUrls.ts"

/**
 * Underlines web addresses under the pointer. `onHover` hears what a link opens, which its text may not
 * say, and null when the pointer leaves it.
 */
export function showLinks(terminal: Terminal, onHover: (target: string | null) => void): void {
  const hover = (_event: MouseEvent, target: string): void =>
    onHover(URL.parse(target)?.href ?? target)
  const leave = (): void => onHover(null)
  const handler: ILinkHandler = { activate() {}, hover, leave, allowNonHttpProtocols: true }
  terminal.options.linkHandler = handler
  terminal.registerLinkProvider({
    provideLinks(row, answer) {
      const links = findUrls(terminal.buffer.active, row - 1)
      answer(
        links?.map(({ text, range: { start, end }, activate }) => ({
          text,
          // The emulator counts from 1.
          range: { start: { x: start.x + 1, y: start.y + 1 }, end: { x: end.x + 1, y: end.y + 1 } },
          activate,
          hover,
          leave
        }))
      )
    }
  })
}
