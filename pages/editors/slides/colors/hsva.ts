/** Six hexadecimal digits, and how much of it covers what lies below: 1 is opaque. */
export interface Color {
  readonly hex: string
  readonly alpha: number
}

/** As people look for a colour: hue in degrees, the others from 0 to 1. */
export interface Hsva {
  readonly h: number
  readonly s: number
  readonly v: number
  readonly a: number
}

export function hsvaOf({ hex, alpha }: Color): Hsva {
  const [red, green, blue] = [0, 2, 4].map(
    (at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255
  ) as [number, number, number]
  const max = Math.max(red, green, blue)
  const delta = max - Math.min(red, green, blue)
  const sector =
    delta === 0
      ? 0
      : max === red
        ? ((green - blue) / delta) % 6
        : max === green
          ? (blue - red) / delta + 2
          : (red - green) / delta + 4
  return { h: (sector * 60 + 360) % 360, s: max === 0 ? 0 : delta / max, v: max, a: alpha }
}

export function hexOf({ h, s, v }: Hsva): string {
  const channelAt = (n: number): string => {
    const k = (n + h / 60) % 6
    const share = v - v * s * Math.max(0, Math.min(k, 4 - k, 1))
    return Math.round(share * 255)
      .toString(16)
      .padStart(2, "0")
  }
  return [5, 3, 1].map(channelAt).join("").toUpperCase()
}

export const colorOf = (hsva: Hsva): Color => ({ hex: hexOf(hsva), alpha: hsva.a })
