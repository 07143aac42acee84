import type { SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"

const isScreenFocused = (): boolean => document.activeElement?.closest(".xterm") != null

/**
 * Ctrl with a letter types something in every terminal: with Ctrl+W people erase a word or change the
 * window of their editor, and no command of the app may have it there.
 */
export const keysOfShells = Array.from("abcdefghijklmnopqrstuvwxyz[]\\", (key) => {
  const binding: SivoKeyCombo = { type: "chord", key, modifiers: ["ctrl"] }
  return { binding, when: isScreenFocused }
})
