import type { SivoModifier } from "#shared/desktop/keybindings/index.ts"

/** What a binding's modifiers are called in an accelerator, such as "Ctrl+Alt+K". */
export const BINDING_MODIFIERS: Readonly<Record<SivoModifier, string>> = {
  mod: "CommandOrControl",
  ctrl: "Ctrl",
  alt: "Alt",
  shift: "Shift",
  meta: "Super",
  fn: "Fn",
  leftCtrl: "LeftCtrl",
  rightCtrl: "RightCtrl",
  leftAlt: "LeftAlt",
  rightAlt: "RightAlt",
  leftShift: "LeftShift",
  rightShift: "RightShift",
  leftMeta: "LeftSuper",
  rightMeta: "RightSuper"
}

export const ACCELERATOR_MODIFIERS: ReadonlyMap<string, readonly SivoModifier[]> = new Map(
  Object.entries(BINDING_MODIFIERS).map(([modifier, part]) => [part, [modifier as SivoModifier]])
)

/** Keys that a binding and an accelerator call differently; all others differ in case alone. */
export const ACCELERATOR_KEYS: ReadonlyMap<string, string> = new Map([
  ["Space", "space"],
  ["Tab", "tab"],
  ["Enter", "enter"],
  ["Escape", "escape"],
  ["Backspace", "backspace"],
  ["Delete", "delete"],
  ["Insert", "insert"],
  ["Home", "home"],
  ["End", "end"],
  ["PageUp", "pageup"],
  ["PageDown", "pagedown"],
  ["Up", "arrowup"],
  ["Down", "arrowdown"],
  ["Left", "arrowleft"],
  ["Right", "arrowright"],
  ["PrintScreen", "printscreen"],
  ["NumAdd", "numpadadd"],
  ["NumSubtract", "numpadsubtract"],
  ["NumMultiply", "numpadmultiply"],
  ["NumDivide", "numpaddivide"],
  ["NumDecimal", "numpaddecimal"],
  ["NumEnter", "numpadenter"],
  ...Array.from({ length: 10 }, (_, digit) => [`Num${digit}`, `numpad${digit}`] as const)
])

/** By generic name, the keys that are one side of it. */
export const GENERIC_MODIFIER_TO_SPECIFIC: Readonly<Record<string, readonly string[]>> = {
  Ctrl: ["LeftCtrl", "RightCtrl"],
  Alt: ["LeftAlt", "RightAlt"],
  Shift: ["LeftShift", "RightShift"],
  Super: ["LeftSuper", "RightSuper"]
}

export const SPECIFIC_TO_GENERIC_MODIFIER: ReadonlyMap<string, string> = new Map(
  Object.entries(GENERIC_MODIFIER_TO_SPECIFIC).flatMap(([generic, specific]) =>
    specific.map((name) => [name, generic] as const)
  )
)
