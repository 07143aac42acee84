import type {
  EditorCommand,
  ParagraphFormat,
  ShapeNode,
  TextBody
} from "#engines/presentation/index.ts"

type RunFormat = NonNullable<ParagraphFormat["run"]>

/** A change of the look that texts of many slides have in common. */
export interface TextRestyling {
  readonly align?: "left" | "center" | "right"
  readonly run?: RunFormat
  /** Where a text has a size of its own, it grows by this instead of getting the new one. */
  readonly growth?: number
}

export type TextPlaceholder = Extract<ShapeNode, { readonly kind: "shape" }>

/** Says it where the placeholder says something else, or where nothing above it could say it. */
export function restyleText(
  { handle, textBody }: TextPlaceholder,
  restyling: TextRestyling,
  { isTopmost = false } = {}
): readonly EditorCommand[] {
  if (!handle || !textBody) return []
  const { align, run } = restyling
  const levels = textBody.listStyle?.levels ?? []
  const styles = levels.flatMap((own, place): EditorCommand[] => {
    const change = ownChange(restyling, own?.align, own?.defaultRunProperties)
    return change ? [{ kind: "updateTextStyle", handle, level: place + 1, ...change }] : []
  })
  const first = { ...(align && { align }), ...(run && { run }) }
  const paragraphs = ownFormats(textBody, restyling)
  return [
    ...styles,
    ...(isTopmost ? [{ kind: "updateTextStyle", handle, ...first } as const] : []),
    ...(paragraphs.length > 0 ? [{ kind: "formatParagraphs", paragraphs } as const] : [])
  ]
}

type RunProperties = TextBody["paragraphs"][number]["runs"][number]["properties"]

const ownFormats = ({ paragraphs }: TextBody, restyling: TextRestyling) =>
  paragraphs.flatMap(({ handle, properties, runs }) => {
    const written = Object.assign({}, ...runs.map((run) => run.properties)) as RunProperties
    const change = ownChange(restyling, properties?.align, written)
    return handle && change ? [{ handle, ...change }] : []
  })

/** Undefined for who says nothing of what changes. */
function ownChange(
  { align, run = {}, growth }: TextRestyling,
  ownAlign: string | undefined,
  own: RunProperties = {}
): Pick<TextRestyling, "align" | "run"> | undefined {
  const said = Object.entries(run).filter(([name]) => name in own)
  const isAligned = align !== undefined && ownAlign !== undefined
  if (said.length === 0 && !isAligned) return undefined
  const patch: RunFormat = Object.fromEntries(said)
  const isScaled = growth !== undefined && patch.fontSize !== undefined
  return {
    ...(isAligned && { align }),
    run: isScaled ? { ...patch, fontSize: scaledSize(own.fontSize!, growth) } : patch
  }
}

/** In half points, as people choose them. */
export const scaledSize = (fontSize: number, growth: number): number =>
  Math.max(1, Math.round(fontSize * growth * 2) / 2)
