/*
 * Turns edits of texts into editor commands and sends them through a last step that keeps each
 * text and its box in accord. An edit of words replaces whole paragraphs: the draft runs are cut
 * at breaks into pieces, and each piece names the former run that it comes from, if there is one.
 * Direction and alignment are set before that replacement, through handles read from the document
 * as it was.
 */
import type {
  EditorCommand,
  PptxSourceModel,
  RunPiece,
  TextBody
} from "#engines/presentation/index.ts"
import {
  type DraftRunRecord,
  LINE_BREAK,
  PARAGRAPH_BREAK
} from "#shared/records/presentations/intents/textIntents.ts"
import { pageTextOf } from "../state/projectText.ts"
import {
  type ElementRef,
  requireParagraph,
  requireShape,
  requireText,
  staleTextError
} from "../targets.ts"
import { drawnParagraphs, formatText, type TextFormat, withoutAbsent } from "./formatText.ts"
import type { IntentContext, IntentHandlers } from "./IntentHandler.ts"
import { turnToRight } from "./turnToRight.ts"
import { withFittedText, withFittedTexts } from "./withFittedText.ts"

type TextKind =
  | "text.replaceRuns"
  | "text.seedParagraph"
  | "text.formatElement"
  | "text.setFrame"
  | "text.role"

export const textHandlers: IntentHandlers<TextKind> = {
  async "text.replaceRuns"(context, { target, paragraphCount, before, runs, align }) {
    const { document } = context
    const { handle, index, textBody } = requireParagraph(document, target)
    const edited = textBody.paragraphs.slice(index, index + paragraphCount)
    // The text that the page took as its start must still be what the document shows, or the edit
    // is refused instead of replacing newer words. Without it nothing is compared.
    if (before !== undefined && before !== shownText(document, edited)) throw staleTextError()
    const text = runs?.map((run) => run.text).join("") ?? ""
    const commands = [...turnToRight(document, edited, text)]
    if (align !== undefined) {
      // Placed after the commands of turnToRight, which may align to the right, so that the
      // alignment asked for comes last.
      commands.push(...formatText(document, [{ textBody: { paragraphs: edited } }], { align }))
    }
    if (runs) {
      const places = runPlaces(textBody, index, paragraphCount)
      const paragraphs = splitParagraphs(runs, places)
      // The count is that of the old paragraphs, and the new ones may be more or fewer: joining
      // two sends a count of 2 and one list of pieces.
      commands.push({ kind: "replaceParagraphs", handle, count: paragraphCount, paragraphs })
    }
    return await withFittedText(context, target, commands)
  },
  async "text.seedParagraph"(context, { target, text, align }) {
    const { handle, index, textBody } = requireParagraph(context.document, target)
    // With no places to look in, each piece gets null for its origin, whatever its run index.
    const paragraphs = splitParagraphs([{ fromRunIndex: 0, text }], [])
    return await withFittedText(context, target, [
      ...turnToRight(context.document, textBody.paragraphs.slice(index, index + 1), text),
      ...(align ? [{ kind: "formatParagraphs", paragraphs: [{ handle, align }] } as const] : []),
      { kind: "replaceParagraphs", handle, count: 1, paragraphs }
    ])
  },
  "text.formatElement": (context, { target, ...format }) => formatTexts(context, [target], format),
  async "text.setFrame"(context, { target, patch: { anchor, autoFit, wraps } }) {
    const { handle } = requireShape(context.document, target)
    // Only what was given is sent, and false is a real value for wraps. Shrinking starts at whole
    // size: the fitting step then measures the edited text and may add a second setTextFrame with
    // a smaller scale.
    const frame = {
      ...(anchor && { anchor }),
      ...(wraps !== undefined && { wraps }),
      ...(autoFit && { autoFit: autoFit === "shrinkText" ? WHOLE_SIZE : autoFit })
    }
    return await withFittedText(context, target, [{ kind: "setTextFrame", handle, frame }])
  },
  async "text.role"(context, { target, role }) {
    const { handle } = requireShape(context.document, target)
    return await withFittedText(context, target, [{ kind: "setTextRole", handle, role }])
  }
}

/** Those of one slide. */
export async function formatTexts(
  context: IntentContext,
  targets: readonly ElementRef[],
  format: TextFormat
): Promise<readonly EditorCommand[]> {
  const { document } = context
  const texts = targets.map((target) => requireText(document, target))
  return await withFittedTexts(context, targets, formatText(document, texts, format))
}

/** From where a text shrinks until it fits. */
const WHOLE_SIZE = { fontScale: 1, lnSpcReduction: 0 }

type RunPlace = NonNullable<RunPiece["from"]>

/**
 * Where the runs of a text are that spans paragraphs. The break between two of them counts as a run, too, and
 * goes on from the text before it.
 */
function runPlaces(textBody: TextBody, first: number, count: number): readonly (RunPlace | null)[] {
  // The run index of a draft counts in this list. Two runs in one paragraph and one in the next
  // give 0/0, 0/1, 0/1 and 1/0 as paragraph/run, where the third is the break.
  const places: (RunPlace | null)[] = []
  textBody.paragraphs.slice(first, first + count).forEach(({ runs }, paragraph) => {
    // If nothing stands before the break, as after an empty first paragraph, it has no origin.
    if (paragraph > 0) places.push(places.at(-1) ?? null)
    // A formula has texts of its own, which nobody can edit and no handle counts.
    const editable = runs.filter(({ handle }) => handle !== undefined)
    // Numbered after the filter, so a formula leaves no gap in the count.
    places.push(...editable.map((_, run) => ({ paragraph, run })))
  })
  return places
}

/** As pages know it: with the number of the slide, where the file may have another one. */
function shownText(document: PptxSourceModel, paragraphs: TextBody["paragraphs"]): string {
  // A paragraph without a handle drops out together with its break.
  const handles = paragraphs.flatMap(({ handle }) => handle ?? [])
  const drawn = drawnParagraphs(document, handles)
  return handles
    .map(({ nodeId }) => {
      // Runs without a handle are skipped, as in runPlaces. A paragraph that isn't found among the
      // drawn ones counts as empty but keeps its break.
      const runs = drawn.get(nodeId)?.runs.filter(({ handle }) => handle) ?? []
      return runs.map(pageTextOf).join("")
    })
    .join(PARAGRAPH_BREAK)
}

/** The pieces of each paragraph, with line breaks on their own. */
function splitParagraphs(
  runs: readonly DraftRunRecord[],
  places: readonly (RunPlace | null)[]
): readonly (readonly RunPiece[])[] {
  // Begins with one open paragraph, so that no runs at all still make one empty paragraph.
  const paragraphs: RunPiece[][] = [[]]
  for (const { fromRunIndex, text, patch } of runs) {
    // An index beyond the places gives null, too.
    const from = places[fromRunIndex] ?? null
    const look = patch ? { patch: withoutAbsent(patch) } : {}
    text.split(PARAGRAPH_BREAK).forEach((line, place) => {
      // A new run goes on in the open paragraph, and only a paragraph break opens another: "a"
      // followed by "b", a break and "c" makes one paragraph of a and b and one of c.
      if (place > 0) paragraphs.push([])
      for (const piece of line.split(LINE_BREAKS)) {
        // Splitting leaves empty strings around a break at the edge of a line, and an empty line
        // is one itself. They are dropped, so an empty paragraph has no pieces.
        if (piece !== "") paragraphs.at(-1)!.push({ from, text: piece, ...look })
      }
    })
  }
  return paragraphs
}

/** Keeps the breaks between the texts. */
const LINE_BREAKS = new RegExp(`(${LINE_BREAK})`)
