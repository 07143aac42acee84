/** A packed 0xRRGGBB colour as CSS. */
export function rgbToCssHex(rgb: number): string {
  return `#${(rgb & 0xffffff).toString(16).padStart(6, "0")}`
}

/** The packed 0xRRGGBB colour of a six-digit hex text; black for anything else. */
export function cssHexToRgb(color: string): number {
  return /^#[0-9a-f]{6}$/i.test(color) ? Number.parseInt(color.slice(1), 16) : 0
}

/** A 32-bit ARGB colour as CSS, its alpha as a fraction. */
export function argbToCss(argb: number): string {
  const alpha = Math.round(((argb >>> 24) / 255) * 1000) / 1000
  return `rgba(${(argb >>> 16) & 255},${(argb >>> 8) & 255},${argb & 255},${alpha})`
}

/** The colour that a canvas shows for 255 minus each channel. Texts that are no colour stay as they are. */
export function invertCssColor(color: string): string {
  if (/^#[0-9a-f]{6}$/i.test(color)) return rgbToCssHex(cssHexToRgb(color) ^ 0xffffff)
  if (/^#[0-9a-f]{3}$/i.test(color)) {
    const doubled = color.slice(1).replaceAll(/./g, "$&$&")
    return rgbToCssHex(Number.parseInt(doubled, 16) ^ 0xffffff)
  }
  const parts = /^(rgba?)\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*(?:,\s*([^\s)]+)\s*)?\)$/i.exec(color)
  if (!parts) return color
  const channels = parts.slice(2, 5).map((text) => 255 - Math.min(255, Number(text)))
  const name = parts[1]!.toLowerCase()
  if ((name === "rgba") !== (parts[5] !== undefined)) return color
  return `${name}(${[...channels, ...(parts[5] === undefined ? [] : [parts[5]])].join(",")})`
}
