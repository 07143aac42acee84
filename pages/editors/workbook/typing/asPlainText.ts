import type { ICellData, IStyleData, ITextStyle } from "@univerjs/core"

/** Of a text. The rest of a style belongs to the cell. */
const TEXT_KEYS = ["ff", "fs", "bl", "it", "ul", "st", "ol", "cl", "va"] as const
type TextKey = (typeof TEXT_KEYS)[number]

const isSame = (one: unknown, other: unknown): boolean =>
  JSON.stringify(one ?? null) === JSON.stringify(other ?? null)

interface TypedOver {
  readonly shown: IStyleData
  readonly editorColor: string
}

/**
 * The grid's editor writes the look of a cell into each text that is typed. What the cell has anyway is dropped again:
 * a word stays a word, and no style changes by typing.
 */
export function asPlainText(cell: ICellData, { shown, editorColor }: TypedOver): ICellData {
  const isOwn = (key: TextKey, value: unknown): boolean => {
    if (value === undefined || value === null || isSame(value, shown[key])) return false
    // Formulas and what they put into their neighbours are drawn in it, whatever the cell's own.
    const isEditors = key === "cl" && isSame(value, { rgb: editorColor })
    return !isEditors && !(isOff(value) && !shown[key])
  }
  const ownTextStyle = (style: ITextStyle | undefined): ITextStyle =>
    Object.fromEntries(
      TEXT_KEYS.filter((key) => isOwn(key, style?.[key])).map((key) => [key, style![key]])
    )
  const plain = dropOwnStyle(cell, isOwn)
  const body = cell.p?.body
  if (!cell.p || !body) return plain
  const text = body.dataStream.replace(/\r\n$/, "")
  const isStructured =
    (body.customRanges?.length ?? 0) > 0 ||
    (body.customBlocks?.length ?? 0) > 0 ||
    body.paragraphs?.some(({ bullet }) => bullet)
  const styles = (body.textRuns ?? [])
    .filter(({ st }) => st < text.length)
    .map(({ ts }) => ownTextStyle(ts))
  if (isStructured || styles.some((style) => Object.keys(style).length > 0)) return plain
  const value = text.replaceAll("\r", "\n")
  // In a plain value, the grid draws all lines as one.
  if (value === text) return { ...plain, v: value, p: null }
  // Without it, the lines would be drawn in a font of their own.
  const documentStyle = { ...cell.p.documentStyle, textStyle: textStyleOf(shown) }
  return { ...plain, v: value, p: { ...cell.p, documentStyle, body: { ...body, textRuns: [] } } }
}

const textStyleOf = (style: IStyleData): ITextStyle =>
  Object.fromEntries(TEXT_KEYS.flatMap((key) => (style[key] ? [[key, style[key]]] : [])))

/** Such as "not underlined". */
const isOff = (value: unknown): boolean =>
  value === 0 || (typeof value === "object" && value !== null && "s" in value && value.s === 0)

function dropOwnStyle(
  cell: ICellData,
  isOwn: (key: TextKey, value: unknown) => boolean
): ICellData {
  const { s, ...rest } = cell
  if (typeof s !== "object" || !s) return cell
  const style = Object.entries(s).filter(
    ([key, value]) => !TEXT_KEYS.includes(key as TextKey) || isOwn(key as TextKey, value)
  )
  // Named at all, an empty style takes away what the cell has: its number format, fill and borders.
  return style.length > 0 ? { ...rest, s: Object.fromEntries(style) } : rest
}
