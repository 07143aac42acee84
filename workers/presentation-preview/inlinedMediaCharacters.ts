import type { ComputedSlide, MediaPart } from "#engines/presentation/index.ts"

/** What a drawing was made of, which is never drawn itself. */
const SKIPPED_KEYS: ReadonlySet<string> = new Set([
  "source",
  "sourceNode",
  "placeholderMatch",
  "textBody"
])
/** What stands before the data in a picture's address. */
const ADDRESS_START = "data:image/svg+xml;base64,".length

/** The length of a picture in a slide's text: four characters for each three bytes begun. */
export function base64Length(byteLength: number): number {
  return Math.ceil(byteLength / 3) * 4
}

/** The characters that a slide's pictures add to its text, each as often as it is used. */
export function inlinedMediaCharacters({
  background,
  elements,
  relationships
}: Pick<ComputedSlide, "background" | "elements" | "relationships">): number {
  const largestRelated = relationships.reduce(
    (largest, { media }) => (media ? Math.max(largest, inlinedLength(media)) : largest),
    0
  )
  const totals = new Map<object, number>()
  const count = (value: object): number => {
    if (isMediaPart(value)) return inlinedLength(value)
    const known = totals.get(value)
    if (known !== undefined) return known
    // What leads back to itself counts once.
    totals.set(value, 0)
    const isRaw = "kind" in value && value.kind === "raw" && "sourceNode" in value
    let total = isRaw ? largestRelated : 0
    const fields = value as Readonly<Record<string, unknown>>
    for (const key of Object.keys(value)) {
      const field = fields[key]
      if (typeof field === "object" && field && !SKIPPED_KEYS.has(key)) total += count(field)
    }
    totals.set(value, total)
    return total
  }
  return (background ? count(background) : 0) + count(elements)
}

function inlinedLength({ bytes }: MediaPart): number {
  return ADDRESS_START + base64Length(bytes.length)
}

function isMediaPart(value: object): value is MediaPart {
  return "bytes" in value && "contentType" in value && value.bytes instanceof Uint8Array
}
