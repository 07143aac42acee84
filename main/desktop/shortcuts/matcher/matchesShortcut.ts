import { GENERIC_MODIFIER_TO_SPECIFIC } from "../accelerators/acceleratorNames.ts"

/** Keys by their labels and by their names in accelerators, such as "K" with "LeftAlt". */
export interface InternalShortcut {
  /** Empty when only modifiers are held. */
  readonly key: string
  readonly modifiers: readonly string[]
}

/** Whether exactly these keys are pressed; `pressedKey` is empty while only modifiers are. */
export function matchesShortcut(
  { key, modifiers }: InternalShortcut,
  pressedModifiers: readonly string[],
  pressedKey: string
): boolean {
  if (!modifiers.every((modifier) => isModifierSatisfied(modifier, pressedModifiers))) return false
  if (key === "") return pressedKey === "" && pressedModifiers.length === modifiers.length
  return (
    pressedKey === key &&
    countModifierCategories(pressedModifiers) === countModifierCategories(modifiers)
  )
}

/** A name without a side means either of the two keys. */
export function isModifierSatisfied(required: string, pressed: readonly string[]): boolean {
  if (/^(?:Left|Right|Fn$)/.test(required)) return pressed.includes(required)
  return (GENERIC_MODIFIER_TO_SPECIFIC[required] ?? []).some((name) => pressed.includes(name))
}

const categories = [
  ["Fn", /^Fn$/],
  ["Meta", /Cmd|Command|Meta|Super/],
  ["Control", /Ctrl|Control/],
  ["Alt", /Alt|Option/],
  ["Shift", /Shift/]
] as const

function getModifierCategory(modifier: string): string | undefined {
  return categories.find(([, names]) => names.test(modifier))?.[0]
}

function countModifierCategories(modifiers: readonly string[]): number {
  return new Set(modifiers.map(getModifierCategory).filter((category) => category !== undefined))
    .size
}
