import { hasEmoji, uint8ArrayToBase64 } from "#engines/presentation/index.ts"

/** One emoji as a slide has it. */
export interface DrawnEmoji {
  readonly text: string
  /** In pixels of the slide. */
  readonly fontSize: number
  readonly isItalic: boolean
  /** Of machines that have it in one colour only. */
  readonly color: string
  readonly opacity: number
}

/** All lengths are pixels of the slide, from where the emoji begins on its line. */
export interface EmojiPicture {
  readonly png: Uint8Array
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** Draws with the fonts of this machine. Where there is null, the rasteriser draws what it has for letters. */
export type DrawEmoji = (emoji: DrawnEmoji) => Promise<EmojiPicture | null>

const TEXT = /<text([^>]*)>([^]*?)<\/text>/g
const SPAN = /<tspan([^>]*)>([^<]*)<\/tspan>/g

/** The rasteriser knows no fonts in colour, so each emoji becomes a picture in its place. */
export async function withEmojiPictures(svg: string, drawEmoji: DrawEmoji): Promise<string> {
  const emojis = new Map<string, DrawnEmoji>()
  for (const [whole, textAttributes, content] of svg.matchAll(TEXT)) {
    if (!hasEmoji(whole)) continue
    for (const [, attributes, text] of content!.matchAll(SPAN)) {
      const emoji = readEmoji(text!, attributes! + textAttributes!)
      if (emoji) emojis.set(keyOf(emoji), emoji)
    }
  }
  if (emojis.size === 0) return svg
  const ids = new Map<string, string>()
  const definitions: string[] = []
  for (const [key, emoji] of emojis) {
    const picture = await drawEmoji(emoji)
    if (!picture) continue
    const id = `emoji-${ids.size}`
    ids.set(key, id)
    definitions.push(writePicture(id, picture))
  }
  const drawn = svg.replaceAll(TEXT, (whole, textAttributes: string, content: string) =>
    hasEmoji(whole) ? replaceEmoji(textAttributes, content, ids) : whole
  )
  const end = drawn.lastIndexOf("</svg>")
  return `${drawn.slice(0, end)}<defs>${definitions.join("")}</defs></svg>`
}

function replaceEmoji(
  textAttributes: string,
  content: string,
  ids: ReadonlyMap<string, string>
): string {
  const pictures: string[] = []
  const letters = content.replaceAll(SPAN, (span, attributes: string, text: string) => {
    const all = attributes + textAttributes
    const emoji = readEmoji(text, all)
    const id = emoji && ids.get(keyOf(emoji))
    if (id === undefined) return span
    const y = Number(attribute(all, "y")) - Number(attribute(all, "baseline-shift") ?? 0)
    pictures.push(`<use href="#${id}" x="${attribute(all, "x")}" y="${y}"/>`)
    return ""
  })
  const transform = attribute(textAttributes, "transform")
  const drawn = pictures.join("")
  return `<text${textAttributes}>${letters}</text>${transform ? `<g transform="${transform}">${drawn}</g>` : drawn}`
}

/** Undefined for other text: the slide has each emoji in a span of its own. */
function readEmoji(text: string, attributes: string): DrawnEmoji | undefined {
  if (!hasEmoji(text)) return undefined
  const [, size, unit] = /^([\d.]+)(pt)?$/.exec(attribute(attributes, "font-size") ?? "") ?? []
  const color = attribute(attributes, "fill") ?? "#000000"
  if (size === undefined || color === "none") return undefined
  return {
    text,
    fontSize: unit ? (Number(size) * 4) / 3 : Number(size),
    isItalic: attribute(attributes, "font-style") === "italic",
    color,
    opacity: Number(attribute(attributes, "fill-opacity") ?? 1)
  }
}

function keyOf({ text, fontSize, isItalic, color, opacity }: DrawnEmoji): string {
  return [text, fontSize, isItalic, color, opacity].join(" ")
}

/** The first of that name: a span's own go before those of the text around it. */
function attribute(attributes: string, name: string): string | undefined {
  return new RegExp(` ${name}="([^"]*)"`).exec(attributes)?.[1]
}

function writePicture(id: string, { png, x, y, width, height }: EmojiPicture): string {
  const address = `data:image/png;base64,${uint8ArrayToBase64(png)}`
  return `<image id="${id}" x="${x}" y="${y}" width="${width}" height="${height}" href="${address}"/>`
}
