/*
 * Turns a computed text body into the records an editor works with: paragraphs with their text and
 * formatted runs, and the frame's anchor, fit and wrap. projectText hands each paragraph that has
 * a handle to projectParagraph, which joins its runs and asks formatOf for their looks. Ids are
 * made from a paragraph's index in the full list, before those without a handle are dropped, so a
 * skipped paragraph doesn't shift the ids after it. Looks left open are filled from USUAL_TEXT.
 */
import type { ComputedParagraph, ComputedTextBody } from "#engines/presentation/index.ts"
import { LINE_BREAK } from "#shared/records/presentations/intents/textIntents.ts"
import { presentationParagraphId } from "#shared/records/presentations/presentationElementIds.ts"
import type {
  ElementState,
  ParagraphState,
  RunState,
  TextFormatState
} from "#shared/records/presentations/PresentationState.ts"
import { projectColor } from "./projectStyle.ts"

/** The paragraphs that can be edited. */
export const projectText = (
  elementId: string,
  textBody: ComputedTextBody | undefined
): readonly ParagraphState[] =>
  (textBody?.paragraphs ?? []).flatMap((paragraph, index) =>
    paragraph.handle
      ? projectParagraph(
          { elementId, paragraphId: presentationParagraphId(elementId, index) },
          paragraph
        )
      : []
  )

/**
 * A body without properties gives anchor "top", autoFit "none" and wraps true; only an explicit
 * "none" turns wrapping off.
 */
export function projectTextFrame({ properties = {} }: ComputedTextBody): TextFrameState {
  const { anchor = "top", autoFit = "noAutofit", wrap } = properties
  return { anchor, autoFit: AUTO_FITS[autoFit], wraps: wrap !== "none" }
}

type TextFrameState = NonNullable<ElementState["textFrame"]>

const AUTO_FITS = { normAutofit: "shrinkText", spAutofit: "growBox", noAutofit: "none" } as const

function projectParagraph(
  target: ParagraphState["target"],
  { runs, properties, endParagraphFontSize = USUAL_TEXT.fontSize }: ComputedParagraph
): ParagraphState {
  const projected: RunState[] = []
  let text = ""
  // A formula's text can't be edited, so it counts in no place.
  for (const run of runs.filter(({ handle }) => handle)) {
    const written = pageTextOf(run)
    // The start is read before this run's text is added: "ab" and then "c" start at 0 and 2.
    // Breaks are replaced first, so places count in the text as the page has it.
    projected.push({
      text: written,
      start: text.length,
      computed: formatOf(run),
      ...(run.fieldType !== undefined && { isField: true })
    })
    text += written
  }
  const align = properties.align === "distribute" ? "justify" : (properties.align ?? "left")
  const bulleted = properties.bullet !== undefined && properties.bullet.type !== "none"
  // Runs count here, not letters: one editable run with empty text keeps the paragraph from being
  // empty, while a paragraph with nothing but a formula is empty and carries its end size.
  const isEmpty = projected.length === 0
  return {
    target,
    text,
    align,
    bulleted,
    runs: projected,
    ...(isEmpty && { emptyFontSize: endParagraphFontSize })
  }
}

/** Some runs have a line's end within their text, which is drawn as a break, too. For pages "\n" ends a paragraph. */
export const pageTextOf = ({ text }: { readonly text: string }): string =>
  text.replaceAll("\n", LINE_BREAK)

function formatOf({ properties }: ComputedParagraph["runs"][number]): TextFormatState {
  const { bold = false, italic = false, underline = false, color, fontSize, typeface } = properties
  return {
    bold,
    italic,
    underline,
    color: color ? projectColor(color) : { kind: "srgb", hex: USUAL_TEXT.color },
    fontSize: fontSize ?? USUAL_TEXT.fontSize,
    typeface: typeface ?? USUAL_TEXT.typeface
  }
}

/** How texts are drawn that neither say anything of their look nor inherit it. */
export const USUAL_TEXT = { color: "000000", fontSize: 18, typeface: "Calibri" } as const
