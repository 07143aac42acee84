/*
 * Reads a colour of the grid, written as hex digits or as rgb() or rgba(), into three channels
 * from 0 to 255. Files get opaque colours from toArgb, so toExcelColor blends any transparency
 * into a background, white unless the caller gives another. Text that isn't a colour throws.
 */
import type { IColorStyle, Nullable } from "@univerjs/core"

export interface ExcelRgb {
  readonly r: number
  readonly g: number
  readonly b: number
}

const WHITE: ExcelRgb = { r: 255, g: 255, b: 255 }

/** Null for no colour at all, nothing where the grid doesn't say one. A colour that lets shine through is mixed. */
export function toExcelColor(
  color: Nullable<IColorStyle>,
  label: string,
  background: ExcelRgb = WHITE
): ExcelRgb | null | undefined {
  if (!color || Object.keys(color).length === 0) return undefined
  if (typeof color.rgb !== "string") throw new TypeError(`The final ${label} is invalid.`)
  const written = color.rgb.trim()
  if (written === "") return undefined
  if (written.toLowerCase() === "transparent") return null
  const parsed = parseColor(written)
  if (!parsed) throw new TypeError(`The final ${label} is no colour: ${color.rgb}`)
  const { r, g, b, alpha } = parsed
  if (alpha === 0) return null
  // Half-transparent black on white gives 0 * 0.5 + 255 * 0.5 = 127.5 for each channel, rounded to
  // 128.
  const mix = (front: number, back: number): number =>
    Math.round(front * alpha + back * (1 - alpha))
  return { r: mix(r, background.r), g: mix(g, background.g), b: mix(b, background.b) }
}

const FUNCTION =
  /^rgba?\(\s*(\d{1,3})\s*[,\s]\s*(\d{1,3})\s*[,\s]\s*(\d{1,3})\s*(?:[,/]\s*(\d*\.?\d+)(%?)\s*)?\)$/i

function parseColor(text: string): (ExcelRgb & { readonly alpha: number }) | undefined {
  // Short forms double each digit: "#f80" becomes "ff8800", and a fourth digit becomes the alpha
  // pair.
  const short = /^#([\da-f]{3,4})$/i.exec(text)?.[1]?.replaceAll(/./g, "$&$&")
  const hex = short ?? /^#([\da-f]{6}(?:[\da-f]{2})?)$/i.exec(text)?.[1]
  if (hex) {
    const channel = (at: number): number => Number.parseInt(hex.slice(at, at + 2), 16)
    return {
      r: channel(0),
      g: channel(2),
      b: channel(4),
      alpha: hex.length === 8 ? channel(6) / 255 : 1
    }
  }
  const [, r, g, b, alpha = "1", percent] = FUNCTION.exec(text) ?? []
  // A text that doesn't match leaves r undefined. The pattern lets three digits through, so 256 to
  // 999 must be turned away here.
  if (r === undefined || Math.max(Number(r), Number(g), Number(b)) > 255) return undefined
  return {
    r: Number(r),
    g: Number(g),
    b: Number(b),
    alpha: Math.min(1, Number(alpha) / (percent ? 100 : 1))
  }
}

/** As files write it, opaque. */
export const toArgb = ({ r, g, b }: ExcelRgb): string =>
  `FF${[r, g, b].map((channel) => channel.toString(16).padStart(2, "0")).join("")}`.toUpperCase()
