/*
 * Turns key combinations into the text that people read. `formatSivoKeybinding` settles the state
 * of a command and has each binding written by `formatSivoKeyCombo`, which joins the parts from
 * `sivoKeyComboParts`. The parts come from tables per platform, after the modifiers have been
 * translated into those of the host. No state is kept, so the same binding and platform give the
 * same text.
 */
import type { SivoKeyCombo } from "./keyCombo.ts"
import {
  hostModifier,
  hostModifiers,
  MODIFIER_PARTS,
  type SivoHostModifier,
  type SivoModifierFamily,
  type SivoPlatform
} from "./modifiers.ts"
import { pressedKey } from "./overlap.ts"
import type { SivoResolvedKeybinding } from "./resolveKeybinding.ts"

/**
 * `primary` is text only in the state "bound"; in the other three it is null and `aliases` is
 * empty.
 */
export interface SivoShortcutLabel {
  readonly state: "unknown" | "unavailable" | "unbound" | "bound"
  readonly primary: string | null
  readonly aliases: readonly string[]
}

const MODIFIER_LABELS: Readonly<Record<SivoPlatform, Record<SivoModifierFamily, string>>> = {
  macos: { fn: "fn", ctrl: "⌃", alt: "⌥", shift: "⇧", meta: "⌘" },
  windows: { fn: "Fn", meta: "Win", ctrl: "Ctrl", alt: "Alt", shift: "Shift" },
  linux: { fn: "Fn", meta: "Super", ctrl: "Ctrl", alt: "Alt", shift: "Shift" }
}

/**
 * Lower numbers come first. Meta is last on a Mac but directly after Fn elsewhere, hence "⇧⌘K"
 * beside "Win Alt K".
 */
const MODIFIER_ORDER: Readonly<Record<SivoPlatform, Record<SivoModifierFamily, number>>> = {
  macos: { fn: 0, ctrl: 1, alt: 2, shift: 3, meta: 4 },
  windows: { fn: 0, meta: 1, ctrl: 2, alt: 3, shift: 4 },
  linux: { fn: 0, meta: 1, ctrl: 2, alt: 3, shift: 4 }
}

/** The last character of a modifier's label when it means only the left or the right key. */
export const SIVO_SIDE_MARKERS = { none: "", left: "ᴸ", right: "ᴿ" } as const

/**
 * Looked up by the name that `pressedKey` returns. A key missing here is not an error, for
 * `formatKey` then makes a label from the name itself.
 */
const KEY_LABELS: Readonly<Record<string, string>> = {
  arrowdown: "↓",
  arrowleft: "←",
  arrowright: "→",
  arrowup: "↑",
  backspace: "Backspace",
  delete: "Del",
  end: "End",
  enter: "Enter",
  escape: "Esc",
  home: "Home",
  insert: "Ins",
  numpadadd: "Num +",
  numpaddecimal: "Num .",
  numpaddivide: "Num /",
  numpadenter: "Num Enter",
  numpadmultiply: "Num *",
  numpadsubtract: "Num -",
  pagedown: "PgDn",
  pageup: "PgUp",
  printscreen: "PrtSc",
  space: "Space",
  tab: "Tab"
}

/**
 * Asked before `KEY_LABELS` on a Mac, and holds only what differs there: `delete` is "⌦" instead
 * of "Del", while `pagedown` stays "PgDn".
 */
const MACOS_KEY_LABELS: Readonly<Record<string, string>> = {
  backspace: "⌫",
  delete: "⌦",
  enter: "↩",
  escape: "⎋",
  tab: "⇥"
}

/** What the user reads of a command's keys; nothing is known before the keymap has arrived. */
export function formatSivoKeybinding(
  resolved: SivoResolvedKeybinding | undefined,
  platform: SivoPlatform
): SivoShortcutLabel {
  if (!resolved) return { state: "unknown", primary: null, aliases: [] }
  if (!resolved.available) return { state: "unavailable", primary: null, aliases: [] }
  const [primary, ...aliases] = resolved.bindings.map((binding) =>
    formatSivoKeyCombo(binding, platform)
  )
  // An empty list leaves `primary` undefined, which is how a command without keys is told apart.
  if (primary === undefined) return { state: "unbound", primary: null, aliases: [] }
  return { state: "bound", primary, aliases }
}

/** "⇧⌘K" on a Mac, "Ctrl Shift K" elsewhere. */
export function formatSivoKeyCombo(binding: SivoKeyCombo, platform: SivoPlatform): string {
  return sivoKeyComboParts(binding, platform).join(platform === "macos" ? "" : " ")
}

/** The label of each key to press, in the platform's usual order. */
export function sivoKeyComboParts(binding: SivoKeyCombo, platform: SivoPlatform): string[] {
  if (binding.type === "modifier") {
    return [modifierLabel(hostModifier(binding.key, platform), platform)]
  }
  const order = (modifier: SivoHostModifier) =>
    MODIFIER_ORDER[platform][MODIFIER_PARTS[modifier].family]
  // Sorts by family first and then by side. The empty marker sorts before "ᴿ", so Alt for either
  // side precedes the right Alt: "Alt Altᴿ". `toSorted` returns a new array and leaves its source
  // as it was.
  const modifiers = hostModifiers(binding.modifiers, platform).toSorted(
    (left, right) =>
      order(left) - order(right) || sideMarker(left).localeCompare(sideMarker(right), "en")
  )
  const labels = modifiers.map((modifier) => modifierLabel(modifier, platform))
  // An empty key means that only modifiers are held so far, so no label follows them.
  return binding.key === "" ? labels : [...labels, formatKey(binding.key, platform)]
}

function modifierLabel(modifier: SivoHostModifier, platform: SivoPlatform): string {
  return MODIFIER_LABELS[platform][MODIFIER_PARTS[modifier].family] + sideMarker(modifier)
}

function sideMarker(modifier: SivoHostModifier): string {
  return SIVO_SIDE_MARKERS[MODIFIER_PARTS[modifier].side]
}

function formatKey(key: string, platform: SivoPlatform): string {
  // Names and characters for the same key meet here: `bracketleft` becomes "[".
  const pressed = pressedKey(key)
  const label = (platform === "macos" && MACOS_KEY_LABELS[pressed]) || KEY_LABELS[pressed]
  if (label) return label
  // The digit is the last character, so `numpad1` reads "Num 1".
  if (/^numpad\d$/.test(pressed)) return `Num ${pressed.slice(-1)}`
  // "ß" has no capital of one letter.
  const capital = pressed.charAt(0).toUpperCase()
  // "f2" becomes "F2". "ß" would turn into "SS", two letters, so it is shown unchanged.
  return capital.length === 1 ? capital + pressed.slice(1) : pressed
}
