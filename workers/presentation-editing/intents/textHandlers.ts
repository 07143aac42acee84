import type { EditorCommand, RunPiece, TextBody } from "#engines/presentation/index.ts"
import {
  type DraftRunRecord,
  LINE_BREAK,
  PARAGRAPH_BREAK
} from "#shared/records/presentations/intents/textIntents.ts"
import { requireParagraph } from "../targets.ts"
import type { IntentHandlers } from "./IntentHandler.ts"

export const textHandlers: IntentHandlers<"text.replaceRuns" | "text.seedParagraph"> = {
  "text.replaceRuns"({ document }, { target, paragraphCount, runs, align }) {
    const { handle, index, textBody } = requireParagraph(document, target)
    const commands: EditorCommand[] = []
    if (align !== undefined) {
      for (const paragraph of textBody.paragraphs.slice(index, index + paragraphCount)) {
        if (paragraph.handle) {
          commands.push({ kind: "setParagraphAlign", handle: paragraph.handle, align })
        }
      }
    }
    if (runs) {
      const places = runPlaces(textBody, index, paragraphCount)
      const paragraphs = splitParagraphs(runs, places)
      commands.push({ kind: "replaceParagraphs", handle, count: paragraphCount, paragraphs })
    }
    return commands
  },
  "text.seedParagraph"({ document }, { target, text, align }) {
    const { handle } = requireParagraph(document, target)
    const paragraphs = splitParagraphs([{ fromRunIndex: 0, text }], [])
    return [
      ...(align === undefined ? [] : [{ kind: "setParagraphAlign", handle, align } as const]),
      { kind: "replaceParagraphs", handle, count: 1, paragraphs }
    ]
  }
}

type RunPlace = NonNullable<RunPiece["from"]>

/**
 * Where the runs of a text are that spans paragraphs. The break between two of them counts as a run, too, and
 * goes on from the text before it.
 */
function runPlaces(textBody: TextBody, first: number, count: number): readonly (RunPlace | null)[] {
  const places: (RunPlace | null)[] = []
  textBody.paragraphs.slice(first, first + count).forEach(({ runs }, paragraph) => {
    if (paragraph > 0) places.push(places.at(-1) ?? null)
    // A formula has texts of its own, which nobody can edit and no handle counts.
    const editable = runs.filter(({ handle }) => handle !== undefined)
    places.push(...editable.map((_, run) => ({ paragraph, run })))
  })
  return places
}

/** The pieces of each paragraph, with line breaks on their own. */
function splitParagraphs(
  runs: readonly DraftRunRecord[],
  places: readonly (RunPlace | null)[]
): readonly (readonly RunPiece[])[] {
  const paragraphs: RunPiece[][] = [[]]
  for (const { fromRunIndex, text, patch } of runs) {
    const from = places[fromRunIndex] ?? null
    const look = patch ? { patch: withoutAbsent(patch) } : {}
    text.split(PARAGRAPH_BREAK).forEach((line, place) => {
      if (place > 0) paragraphs.push([])
      for (const piece of line.split(LINE_BREAKS)) {
        if (piece !== "") paragraphs.at(-1)!.push({ from, text: piece, ...look })
      }
    })
  }
  return paragraphs
}

/** Keeps the breaks between the texts. */
const LINE_BREAKS = new RegExp(`(${LINE_BREAK})`)

/** Schemas write undefined where nothing was said. */
const withoutAbsent = (
  patch: NonNullable<DraftRunRecord["patch"]>
): NonNullable<RunPiece["patch"]> =>
  Object.fromEntries(Object.entries(patch).filter(([, value]) => value !== undefined))
