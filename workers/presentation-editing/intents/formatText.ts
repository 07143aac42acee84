import {
  type ComputedElement,
  type ComputedParagraph,
  type EditorCommand,
  type ParagraphFormat,
  type PptxSourceModel,
  runCommands,
  type SourceHandle
} from "#engines/presentation/index.ts"
import type { TextAlignChoice, TextFormatPatch } from "#shared/records/presentations/choices.ts"
import type { TextOwner } from "../targets.ts"
import { viewSlide } from "../viewSlide.ts"

/** What it lacks stays as it is. */
export interface TextFormat {
  readonly align?: TextAlignChoice | undefined
  readonly bulleted?: boolean | undefined
  readonly patch?: TextFormatPatch | undefined
}

/** Formats all texts of a shape, or of cells of one table. */
export function formatText(
  document: PptxSourceModel,
  owners: readonly Pick<TextOwner, "textBody">[],
  { align, bulleted, patch }: TextFormat
): readonly EditorCommand[] {
  const handles = owners.flatMap(({ textBody }) =>
    textBody.paragraphs.flatMap(({ handle }) => handle ?? [])
  )
  const bullets = bulleted === undefined ? null : bulletChanges(document, handles, bulleted)
  const format = { ...(align && { align }), ...(patch && { run: withoutAbsent(patch) }) }
  const formatOf = (handle: SourceHandle) => {
    const bullet = bullets?.get(handle)
    return { handle, ...format, ...(bullet && { bullet }) }
  }
  return [{ kind: "formatParagraphs", paragraphs: handles.map(formatOf) }]
}

/** Schemas write undefined where nothing was said. */
export const withoutAbsent = <Patch extends object>(patch: Patch): Present<Patch> =>
  Object.fromEntries(
    Object.entries(patch).filter(([, value]) => value !== undefined)
  ) as Present<Patch>

type Present<Patch> = { [Key in keyof Patch]: Exclude<Patch[Key], undefined> }

type BulletChange = NonNullable<ParagraphFormat["bullet"]>

/** In EMU, from a bullet to its text. */
const HANGING = 285_750

/** Only for paragraphs that don't look so already: numbers stay numbers. */
function bulletChanges(
  document: PptxSourceModel,
  handles: readonly SourceHandle[],
  bulleted: boolean
): ReadonlyMap<SourceHandle, BulletChange> {
  const drawn = drawnParagraphs(document, handles)
  const changing = handles.filter((handle) => isBulleted(drawn.get(handle.nodeId)) !== bulleted)
  if (changing.length === 0) return new Map()
  // Where the list gives its texts what is asked for, nothing of their own should stand in its way.
  const inheriting = changing.map((handle) => ({ handle, bullet: "inherited" }) as const)
  const plain = drawnParagraphs(
    runCommands(document, [{ kind: "formatParagraphs", paragraphs: inheriting }]),
    changing
  )
  return new Map(
    changing.map((handle): [SourceHandle, BulletChange] => {
      const inherited = plain.get(handle.nodeId)
      if (isBulleted(inherited) === bulleted) return [handle, "inherited"]
      const { marginLeft = 0, indent = 0 } = inherited?.properties ?? {}
      // Text without a bullet begins where the bullet stood.
      const start = Math.max(0, marginLeft + indent)
      return [
        handle,
        bulleted
          ? { char: "•", marginLeft: start + HANGING, indent: -HANGING }
          : { char: null, marginLeft: start, indent: 0 }
      ]
    })
  )
}

const isBulleted = (paragraph: ComputedParagraph | undefined): boolean => {
  const { bullet } = paragraph?.properties ?? {}
  return bullet !== undefined && bullet.type !== "none"
}

/** Paragraphs of one slide with all that they inherit, by the ids of their handles. */
export function drawnParagraphs(
  document: PptxSourceModel,
  [first]: readonly SourceHandle[]
): ReadonlyMap<string | undefined, ComputedParagraph> {
  const slideNumber = document.presentation.slidePartPaths.indexOf(first?.partPath ?? "") + 1
  const { slides } = viewSlide(document, slideNumber)
  return new Map(
    textsOf(slides[0]?.elements ?? []).map((paragraph) => [paragraph.handle?.nodeId, paragraph])
  )
}

const textsOf = (elements: readonly ComputedElement[]): readonly ComputedParagraph[] =>
  elements.flatMap((element) => {
    if (element.sourceLayer !== "slide") return []
    if (element.kind === "group") return textsOf(element.children)
    if (element.kind === "shape") return element.textBody?.paragraphs ?? []
    if (element.kind !== "table") return []
    return element.table.rows.flatMap(({ cells }) =>
      cells.flatMap(({ textBody }) => textBody?.paragraphs ?? [])
    )
  })
