import { hexToHsl, hexToRgb, hslToHex, rgbToHex, type Rgb } from "./hsl.ts"
import type { ResolvedColor } from "./ResolvedColor.ts"
import type { ColorTransform } from "./SourceColor.ts"

export function applyColorTransforms(
  hex: string,
  transforms: readonly ColorTransform[] | undefined
): ResolvedColor {
  if (!transforms) return { hex, alpha: 1 }
  // Modulation and offset change the brightness together, wherever they stand.
  const hasModulation = transforms.some(({ kind }) => kind === "lumMod")
  const offset = (transforms.find(({ kind }) => kind === "lumOff")?.value ?? 0) / 100000
  let alpha = 1
  let color = hex
  for (const { kind, value } of transforms) {
    const amount = value / 100000
    if (kind === "alpha") alpha = amount
    else if (kind === "tint") color = applyTint(color, amount)
    else if (kind === "shade") color = applyShade(color, amount)
    else if (kind === "lumMod") color = applyLuminance(color, amount, offset)
    else if (!hasModulation) color = applyLuminance(color, 1, amount)
  }
  return { hex: color, alpha }
}

export function applyLuminance(hex: string, modulation: number, offset: number): string {
  const { h, s, l } = hexToHsl(hex)
  return hslToHex(h, s, Math.min(1, Math.max(0, l * modulation + offset)))
}

/** Keeps that share of the colour; the rest is white. */
export function applyTint(hex: string, amount: number): string {
  return mix(hex, amount, 1)
}

/** Keeps that share of the colour; the rest is black. */
export function applyShade(hex: string, amount: number): string {
  return mix(hex, amount, 0)
}

// Light adds up, bytes don't: half of accent 4F81BD is 385D8A, as PowerPoint has it, not 28415F.
function mix(hex: string, amount: number, other: number): string {
  if (amount === 1) return hex
  return rgbToHex(
    hexToRgb(hex).map((byte) => toByte(toLight(byte) * amount + other * (1 - amount))) as [...Rgb]
  )
}

function toLight(byte: number): number {
  const channel = byte / 255
  return channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4
}

function toByte(light: number): number {
  const channel = light <= 0.0031308 ? 12.92 * light : 1.055 * light ** (1 / 2.4) - 0.055
  return channel * 255
}
