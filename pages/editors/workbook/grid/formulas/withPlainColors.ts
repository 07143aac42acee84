/** Or none at all. */
const PLAIN =
  /^(?:#[\da-f]{3,8}|rgba?\(\s*\d{1,3}\s*[,\s]\s*\d{1,3}\s*[,\s]\s*\d{1,3}\s*(?:[,/]\s*[\d.]+%?\s*)?\)|transparent|)$/i

/**
 * A style, or a text with several, in colours that can be written into a file. What is pasted from pages brings all
 * those that pages know, such as "red" and "oklch(0.7 0.1 200)".
 */
export const withPlainColors = <Value extends object>(value: Value): Value =>
  convert(value) as Value

function convert(value: unknown): unknown {
  if (typeof value !== "object" || value === null) return value
  if (Array.isArray(value)) return value.map(convert)
  return Object.fromEntries(
    Object.entries(value).map(([key, member]) => [
      key,
      key === "rgb" && typeof member === "string" ? toPlainColor(member) : convert(member)
    ])
  )
}

function toPlainColor(color: string): string {
  if (PLAIN.test(color)) return color
  const context = new OffscreenCanvas(1, 1).getContext("2d")!
  context.fillStyle = color
  context.fillRect(0, 0, 1, 1)
  const [red, green, blue, alpha = 255] = context.getImageData(0, 0, 1, 1).data
  return `rgba(${red}, ${green}, ${blue}, ${alpha / 255})`
}
