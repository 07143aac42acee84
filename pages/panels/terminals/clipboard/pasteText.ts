import type { Terminal } from "@xterm/xterm"

/** All but tabs and line ends. */
// oxlint-disable-next-line no-control-regex -- they are what must not get through
const CONTROL_CHARACTERS = /[\u0000-\u0008\u000B\u000C\u000E-\u001F\u007F-\u009F]/g

/**
 * Pastes a text as text. With the control characters in it, it could say that the paste is over, and the
 * shell would run what follows. A shell that doesn't tell pasted text from typed text runs each line: there
 * `askFirst` decides whether to go on.
 */
export function pasteText(
  terminal: Pick<Terminal, "paste" | "modes">,
  text: string,
  askFirst: (text: string, goOn: () => void) => void
): void {
  const clean = text.replace(CONTROL_CHARACTERS, "")
  if (clean === "") return
  const goOn = (): void => terminal.paste(clean)
  if (!terminal.modes.bracketedPasteMode && /[\r\n]/.test(clean)) askFirst(clean, goOn)
  else goOn()
}
