import type { EmojiData } from "frimousse"

type EmojiRecord = EmojiData["emojis"][number]

export const EMOJI_FONT_FAMILY =
  "'Apple Color Emoji', 'Segoe UI Emoji', 'Segoe UI Symbol', 'Noto Color Emoji', sans-serif"

const SIZE_PX = 2

/** What is asked of a canvas. */
export type EmojiContext = Pick<
  CanvasRenderingContext2D,
  "clearRect" | "fillStyle" | "fillText" | "font" | "getImageData" | "measureText" | "textBaseline"
>
const EUROPEAN_UNION = "🇪🇺"

/** The emojis that this machine has a picture for. Asks for one of each version, and for one flag. */
export function filterSupportedEmojis(
  emojis: readonly EmojiRecord[],
  context: EmojiContext | null = createContext()
): EmojiRecord[] {
  if (!context) return [...emojis]
  context.font = `${SIZE_PX}px ${EMOJI_FONT_FAMILY}`
  context.textBaseline = "middle"

  const firstOfVersion = new Map<number, string>()
  for (const { emoji, version } of emojis) {
    if (!firstOfVersion.has(version)) firstOfVersion.set(version, emoji)
  }
  const newestFirst = [...firstOfVersion].toSorted(([a], [b]) => b - a)
  const [newestVersion] = newestFirst.find(([, emoji]) => isEmojiSupported(context, emoji)) ?? [
    Infinity
  ]
  const hasFlags = isEmojiSupported(context, EUROPEAN_UNION)
  return emojis.filter(
    ({ version, countryFlag }) => version <= newestVersion && (hasFlags || !countryFlag)
  )
}

function createContext(): EmojiContext | null {
  const size = { width: SIZE_PX, height: SIZE_PX }
  const canvas = Object.assign(document.createElement("canvas"), size)
  return canvas.getContext("2d", { willReadFrequently: true })
}

/** A picture has colours of its own; a letter, or an empty box, takes that of the pen. */
export function isEmojiSupported(context: EmojiContext, emoji: string): boolean {
  const draw = (colour: string) => {
    context.clearRect(0, 0, SIZE_PX, SIZE_PX)
    context.fillStyle = colour
    context.fillText(emoji, 0, 0)
    return context.getImageData(0, 0, SIZE_PX, SIZE_PX).data
  }
  context.clearRect(0, 0, SIZE_PX, SIZE_PX)
  // Twice as wide: it falls apart into two.
  if (context.measureText(emoji).width >= 2 * SIZE_PX) return false
  const blue = draw("#00f")
  const red = draw("#f00")
  return blue.every((value, index) => index % 4 === 3 || value === red[index])
}
