/** Red, green and blue of "#" with three or six hex digits; white for anything else. */
export function parseBackground(color = ""): readonly [number, number, number] {
  const digits = /^#([0-9a-f]{6}|[0-9a-f]{3})$/i.exec(color.trim())?.[1]
  if (!digits) return [255, 255, 255]
  const rgb = Number.parseInt(digits.length === 3 ? digits.replaceAll(/./g, "$&$&") : digits, 16)
  return [rgb >> 16, (rgb >> 8) & 255, rgb & 255]
}
