import { Plugin, PluginKey, TextSelection } from "prosemirror-state"
import { Decoration, DecorationSet } from "prosemirror-view"
import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import type { RichTextEditorHandle } from "../RichTextEditorHandle.ts"
import {
  insertTranscript,
  TRANSCRIPT_PLACE,
  type TranscriptPlace,
  UNDO_STEP
} from "./insertTextIntoRichInput.ts"
import "./live-transcript.css"

const COMPOSITION_CHECK_MS = 100

/**
 * Words that come while somebody speaks, and are put right when more is known. They stand where the cursor was at
 * the first one, whatever people write around them. Words that somebody has changed are theirs from then on.
 */
export class LiveTranscript {
  readonly #editor: RichTextEditorHandle
  readonly #key = new PluginKey<TranscriptPlace | null>()
  readonly #removePlugin: () => void
  /** All that was heard and is left alone now. */
  #settled = ""
  /** What stands at the place. */
  #written = ""
  #undoStep: object | null = null
  /** As the last change of ours has left it. */
  #document: unknown = null
  #isLive = true
  #waiting: string | null = null
  #timer: ReturnType<typeof setTimeout> | undefined

  constructor(editor: RichTextEditorHandle) {
    this.#editor = editor
    this.#removePlugin = editor.addPlugin(this.#createPlugin())
  }

  /** All that was heard up to now. */
  write(transcript: string): void {
    this.#waiting = toOneLine(transcript)
    this.#writeWhenPossible()
  }

  /** Nothing comes for now. The place is kept for what may come later. */
  rest(): void {
    this.#isLive = false
    this.#editor.dispatch(this.#editor.state.tr)
  }

  /** Nothing more comes. */
  end(): void {
    this.#isLive = false
    if (this.#waiting === null) this.#removePlugin()
  }

  #writeWhenPossible(): void {
    clearTimeout(this.#timer)
    // Browsers give up what an input method composes when the text around it changes.
    if (this.#editor.view?.composing) {
      this.#timer = setTimeout(() => this.#writeWhenPossible(), COMPOSITION_CHECK_MS)
      return
    }
    const transcript = this.#waiting ?? ""
    this.#waiting = null
    this.#change(transcript)
    if (!this.#isLive) this.#removePlugin()
  }

  #change(transcript: string): void {
    const { state } = this.#editor
    const place = this.#key.getState(state) ?? null
    const isUntouched =
      place !== null &&
      place.to - place.from === this.#written.length &&
      state.doc.textBetween(place.from, place.to) === this.#written
    if (place && !isUntouched) {
      this.#settled = `${this.#settled} ${this.#written}`.trim()
      this.#written = ""
    }
    const text = leaveOut(this.#settled, transcript)
    if (text === this.#written) return
    if (place && isUntouched && this.#written) this.#replace(place, text)
    else this.#begin(place, text)
    this.#written = text
    this.#document = this.#editor.state.doc
  }

  #begin(place: TranscriptPlace | null, text: string): void {
    const { state } = this.#editor
    if (!place || place.from === place.to) {
      this.#editor.insertTranscriptInRichInput({ transcript: text })
    } else {
      const transaction = insertTranscript(state, TextSelection.create(state.doc, place.to), text)
      if (transaction) this.#editor.dispatch(transaction)
    }
    this.#undoStep = this.#key.getState(this.#editor.state) ?? null
  }

  /** Only the letters that differ, so that a cursor among the words stays where it is. */
  #replace({ from, to }: TranscriptPlace, text: string): void {
    const { state } = this.#editor
    const place: TranscriptPlace = { from, to: from + text.length }
    const transaction = state.tr.setMeta(TRANSCRIPT_PLACE, place)
    // The last one first: it moves none of those before.
    for (const { start, end, letters } of findChanges(this.#written, text).toReversed()) {
      if (letters) transaction.insertText(letters, from + start, from + end)
      else transaction.delete(from + start, from + end)
    }
    const next = transaction.doc.resolve(place.to).nodeAfter?.text ?? ""
    if (/^[\p{L}\p{N}]/u.test(next)) transaction.insertText(" ", place.to)
    if (state.selection.head === to) transaction.scrollIntoView()
    // What somebody has typed meanwhile is a step of its own.
    if (state.doc !== this.#document) this.#undoStep = place
    this.#editor.dispatch(transaction.setMeta(UNDO_STEP, this.#undoStep))
  }

  #createPlugin(): Plugin<TranscriptPlace | null> {
    const key = this.#key
    return new Plugin<TranscriptPlace | null>({
      key,
      state: {
        init: () => null,
        apply(transaction, place) {
          const own = transaction.getMeta(TRANSCRIPT_PLACE) as TranscriptPlace | undefined
          if (own) return own
          if (!place) return null
          // What is typed at either end stays outside.
          const from = transaction.mapping.map(place.from, 1)
          return { from, to: Math.max(from, transaction.mapping.map(place.to, -1)) }
        }
      },
      props: {
        decorations: (state) => {
          const place = key.getState(state)
          if (!place || !this.#isLive) return null
          const words = Decoration.inline(place.from, place.to, { class: "live-transcript" })
          return DecorationSet.create(state.doc, [words])
        }
      }
    })
  }
}

/** What was heard after the words that are left alone. */
function leaveOut(settled: string, transcript: string): string {
  if (transcript.startsWith(settled)) return transcript.slice(settled.length).trim()
  // They were put right meanwhile: as many words are left out.
  return transcript.split(" ").slice(settled.split(" ").length).join(" ")
}

/** In `before`, these letters take the place of those from `start` to `end`. */
interface TextChange {
  readonly start: number
  readonly end: number
  readonly letters: string
}

/** Word by word: services put single words right, and add others at the end. */
function findChanges(before: string, after: string): readonly TextChange[] {
  const [words, others] = [before.split(" "), after.split(" ")]
  const changes: TextChange[] = []
  let start = 0
  for (const [index, word] of words.entries()) {
    const isLast = index === words.length - 1
    const other = isLast ? others.slice(index).join(" ") : others[index]
    if (other === undefined || (isLast && !other)) {
      // The space before it goes, too.
      changes.push({ start: Math.max(0, start - 1), end: before.length, letters: "" })
      break
    }
    if (word !== other) changes.push(findChange(word, other, start))
    start += word.length + 1
  }
  return changes
}

function findChange(word: string, other: string, at: number): TextChange {
  const most = Math.min(word.length, other.length)
  let start = 0
  while (start < most && word[start] === other[start]) start++
  let end = 0
  while (end < most - start && word.at(-1 - end) === other.at(-1 - end)) end++
  const letters = other.slice(start, other.length - end)
  return { start: at + start, end: at + word.length - end, letters }
}
