import type { SivoKeystroke } from "#shared/desktop/keybindings/index.ts"

/** What matching reads of a key event. */
export type KeyEvent = Pick<
  KeyboardEvent,
  "key" | "code" | "keyCode" | "metaKey" | "ctrlKey" | "altKey" | "shiftKey"
>

export function keystrokeOf(event: KeyEvent): SivoKeystroke {
  // With Alt many layouts type special characters; the old number still tells the letter.
  const isLetterWithAlt = event.altKey && event.keyCode >= 65 && event.keyCode <= 90
  return {
    key: isLetterWithAlt ? String.fromCharCode(event.keyCode) : event.key,
    code: event.code,
    meta: event.metaKey,
    ctrl: event.ctrlKey,
    alt: event.altKey,
    shift: event.shiftKey
  }
}
