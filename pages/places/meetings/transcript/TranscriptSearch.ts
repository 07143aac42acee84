import type { FindBarEvent } from "#shared/desktop/find-bar/rpc.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import type { FindBarHost } from "../../../parts/find-bar/index.ts"

/** A place in a paragraph where the words stand that somebody looks for. */
interface FoundWords {
  readonly paragraph: number
  readonly start: number
  readonly end: number
}

interface Found {
  readonly isOpen: boolean
  readonly pattern: RegExp | null
  /** The one that is shown. */
  readonly current: FoundWords | null
  /** The paragraph that was found last. It stays in sight when nobody looks for anything any more. */
  readonly paragraph: number | null
}

const nothing: Found = { isOpen: false, pattern: null, current: null, paragraph: null }

/** Finds words in a whole transcript: the page has only those paragraphs that are in sight. */
export class TranscriptSearch implements FindBarHost {
  #paragraphs: readonly TranscriptEntry[] = []
  #text = ""
  #matches: readonly FoundWords[] = []
  #current = 0
  /** The paragraph that was in sight when somebody began. */
  #first = 0
  #found = nothing
  readonly #viewers = new Listeners()
  readonly #bars = new Listeners<[FindBarEvent]>()

  readonly subscribeToFound = this.#viewers.subscribe
  readonly subscribe = this.#bars.subscribe
  readonly getFound = (): Found => this.#found

  /** A transcript can grow while somebody looks for something in it. */
  readonly read = (paragraphs: readonly TranscriptEntry[]): void => {
    this.#paragraphs = paragraphs
    if (this.#found.pattern) this.#show(this.#found.pattern, this.#current)
  }

  readonly find = (text: string, isBackwards: boolean): void => {
    if (text === this.#text) {
      const count = this.#matches.length
      const next = this.#current + (isBackwards ? -1 : 1)
      if (count > 0) this.#show(this.#found.pattern, (next + count) % count)
      return
    }
    this.#text = text
    const pattern = toPattern(text)
    this.#show(pattern, 0)
    const next = this.#matches.findIndex(({ paragraph }) => paragraph >= this.#first)
    if (next > 0) this.#show(pattern, next)
  }

  readonly open = (firstInSight: number): void => {
    this.#first = firstInSight
    if (this.#found.isOpen) this.#bars.tell({ _tag: "Shown" })
    else this.#set({ ...this.#found, isOpen: true })
  }

  readonly close = (): void => {
    this.#text = ""
    this.#matches = []
    this.#set({ ...nothing, paragraph: this.#found.paragraph })
  }

  #show(pattern: RegExp | null, current: number): void {
    this.#matches = pattern ? findWords(this.#paragraphs, pattern) : []
    this.#current = Math.min(current, Math.max(0, this.#matches.length - 1))
    const found = this.#matches[this.#current] ?? null
    this.#set({
      isOpen: true,
      pattern,
      current: found,
      paragraph: found?.paragraph ?? this.#found.paragraph
    })
    if (!pattern) return
    const matches = this.#matches.length
    this.#bars.tell({
      _tag: "Found",
      matches,
      activeMatchOrdinal: matches > 0 ? this.#current + 1 : 0
    })
  }

  #set(found: Found): void {
    this.#found = found
    this.#viewers.tell()
  }
}

/** However many blanks stand between the words. Null for none. */
function toPattern(text: string): RegExp | null {
  const words = text.trim().split(/\s+/).filter(Boolean)
  if (words.length === 0) return null
  return new RegExp(words.map(escape).join(String.raw`\s+`), "giu")
}

const escape = (word: string): string => word.replace(/[\\^$.*+?()[\]{}|/]/g, String.raw`\$&`)

const findWords = (
  paragraphs: readonly TranscriptEntry[],
  pattern: RegExp
): readonly FoundWords[] =>
  paragraphs.flatMap(({ content }, paragraph) =>
    Array.from(content.matchAll(pattern), ({ index, 0: words }) => ({
      paragraph,
      start: index,
      end: index + words.length
    }))
  )
