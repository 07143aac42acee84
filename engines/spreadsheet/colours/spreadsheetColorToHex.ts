import { hexToHsl, hslToHex } from "../../office-files/index.ts"
import { DEFAULT_INDEXED_COLORS } from "./indexedColors.ts"
import type { SpreadsheetColor, SpreadsheetThemePalette } from "./SpreadsheetColor.ts"

/** Nothing for an automatic colour, and for one that the workbook doesn't have. */
export function spreadsheetColorToHex(
  { argb, theme, indexed, tint = 0 }: SpreadsheetColor,
  palette: SpreadsheetThemePalette
): string | undefined {
  const written = argb?.trim() ?? ""
  if (/^(?:[\da-f]{2})?[\da-f]{6}$/i.test(written)) {
    return applySpreadsheetTint(`#${written.slice(-6).toUpperCase()}`, tint)
  }
  const hex = Number.isInteger(theme)
    ? palette.theme[theme!]
    : Number.isInteger(indexed)
      ? (palette.indexed?.[indexed!] ?? DEFAULT_INDEXED_COLORS[indexed!])
      : undefined
  return hex === undefined ? undefined : applySpreadsheetTint(hex, tint)
}

/** Below 0 it darkens, above it lightens. What lies outside -1 to 1 is no tint. */
export function applySpreadsheetTint(hex: string, tint: number): string {
  if (!(Math.abs(tint) <= 1) || tint === 0) return hex
  const { h, s, l } = hexToHsl(hex)
  return hslToHex(h, s, tint < 0 ? l * (1 + tint) : l * (1 - tint) + tint)
}
