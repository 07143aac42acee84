export const SIVO_KEYBINDING_PLATFORMS = ["macos", "windows", "linux"] as const
export type SivoPlatform = (typeof SIVO_KEYBINDING_PLATFORMS)[number]

/** Of the name that Node gives a system. */
export function toSivoPlatform(nodePlatform: string): SivoPlatform {
  if (nodePlatform === "darwin") return "macos"
  return nodePlatform === "win32" ? "windows" : "linux"
}

export type SivoModifierFamily = "ctrl" | "alt" | "shift" | "meta" | "fn"
type Side = "none" | "left" | "right"

/** "mod" has no family of its own: it is the command modifier of the platform. */
export const MODIFIER_PARTS = {
  ctrl: { family: "ctrl", side: "none" },
  alt: { family: "alt", side: "none" },
  shift: { family: "shift", side: "none" },
  meta: { family: "meta", side: "none" },
  fn: { family: "fn", side: "none" },
  leftCtrl: { family: "ctrl", side: "left" },
  rightCtrl: { family: "ctrl", side: "right" },
  leftAlt: { family: "alt", side: "left" },
  rightAlt: { family: "alt", side: "right" },
  leftShift: { family: "shift", side: "left" },
  rightShift: { family: "shift", side: "right" },
  leftMeta: { family: "meta", side: "left" },
  rightMeta: { family: "meta", side: "right" }
} as const satisfies Record<string, { family: SivoModifierFamily; side: Side }>

export type SivoHostModifier = keyof typeof MODIFIER_PARTS
export type SivoModifier = SivoHostModifier | "mod"

export const MODIFIER_NAMES: readonly SivoModifier[] = [
  "mod",
  ...(Object.keys(MODIFIER_PARTS) as SivoHostModifier[])
]

/** The modifiers as the platform has them, each once and at its first place. */
export function hostModifiers(
  modifiers: readonly SivoModifier[],
  platform: SivoPlatform
): SivoHostModifier[] {
  return [...new Set(modifiers.map((modifier) => hostModifier(modifier, platform)))]
}

export function hostModifier(modifier: SivoModifier, platform: SivoPlatform): SivoHostModifier {
  if (modifier !== "mod") return modifier
  return platform === "macos" ? "meta" : "ctrl"
}

/** The families of a chord's modifiers, in a set of the caller's own. */
export function modifierFamilies(
  { modifiers }: { readonly modifiers: readonly SivoModifier[] },
  platform: SivoPlatform
): Set<SivoModifierFamily> {
  return new Set(hostModifiers(modifiers, platform).map((name) => MODIFIER_PARTS[name].family))
}
