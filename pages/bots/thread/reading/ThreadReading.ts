import { isNewSince } from "../rows/newMarker.ts"
import { entryRow } from "../rows/readRows.ts"
import type { ThreadEntry } from "../rows/Wake.ts"
import type { ThreadArrival } from "../stream/threadArrivals.ts"
import type { SeenMarks } from "./createSeenMarks.ts"
import { readerSpotOf } from "./readerSpotOf.ts"

/** So long something stands in view before it counts as read. */
const READING_MS = 500
/** Who was away longer wants to know what came meanwhile. */
const AWAY_MS = 5 * 60_000
/** In pixels: what is cut off at the end of a block is its margin. */
const END_MARGIN = 24

interface OpenedThread {
  readonly entries: readonly ThreadEntry[]
  /** Before the thread stands where its reader is, nothing of it counts as read. */
  readonly isOpened: boolean
  /** After a long time, with the time up to which the thread was read before. */
  readonly onReturn: (readTo: number) => void
}

/** Notes what is read of a thread, and where its reader stands. */
export class ThreadReading {
  readonly #arrival: ThreadArrival
  readonly #marks: SeenMarks
  #thread: OpenedThread = { entries: [], isOpened: false, onReturn: () => {} }
  #awaySince: number | null = null

  constructor(arrival: ThreadArrival, marks: SeenMarks) {
    this.#arrival = arrival
    this.#marks = marks
  }

  update(thread: OpenedThread): void {
    this.#thread = thread
  }

  /** Gives the function that ends it, for as long as there is something to measure. */
  watch(scroller: HTMLElement): () => void {
    const ended = new AbortController()
    const { signal } = ended
    let timer: ReturnType<typeof setTimeout> | undefined
    const readSoon = (): void => {
      timer ??= setTimeout(() => {
        timer = undefined
        this.#read(scroller)
      }, READING_MS)
    }
    const leave = (): void => {
      this.#awaySince ??= Date.now()
      this.#marks.flush()
    }
    const turn = (): void => {
      if (isAway()) leave()
      else {
        this.#comeBack(scroller)
        readSoon()
      }
    }
    scroller.addEventListener("scroll", readSoon, { signal, passive: true })
    addEventListener("focus", turn, { signal })
    addEventListener("blur", turn, { signal })
    document.addEventListener("visibilitychange", turn, { signal })
    addEventListener("pagehide", leave, { signal })
    const sizes = new ResizeObserver(readSoon)
    for (const element of [scroller, scroller.firstElementChild!]) sizes.observe(element)
    return () => {
      ended.abort()
      sizes.disconnect()
      clearTimeout(timer)
      this.#read(scroller)
      this.#marks.flush()
    }
  }

  #read(scroller: HTMLElement): void {
    const { entries, isOpened } = this.#thread
    // A page that is hidden has no sizes.
    if (!isOpened || scroller.clientHeight === 0) return
    this.#arrival.placement = isAtEnd(scroller) ? null : readerSpotOf(scroller)
    if (isAway()) return
    const at = readToIn(scroller, entries)
    if (at === null || at <= (this.#arrival.readTo ?? 0)) return
    this.#arrival.readTo = at
    this.#marks.request(at)
  }

  #comeBack(scroller: HTMLElement): void {
    const awaySince = this.#awaySince ?? Infinity
    this.#awaySince = null
    const { readTo } = this.#arrival
    const { entries, isOpened, onReturn } = this.#thread
    if (Date.now() - awaySince < AWAY_MS || !isOpened || readTo === null) return
    if (isAtEnd(scroller) && entries.some((entry) => isNewSince(entry, readTo))) onReturn(readTo)
  }
}

/** A window behind others is read by nobody. */
const isAway = (): boolean => document.hidden || !document.hasFocus()

const isAtEnd = ({ scrollTop, scrollHeight, clientHeight }: HTMLElement): boolean =>
  scrollTop >= scrollHeight - clientHeight - END_MARGIN

/** Up to when somebody has read who has seen the ends of these blocks. */
function readToIn(scroller: HTMLElement, entries: readonly ThreadEntry[]): number | null {
  const bottom = scroller.getBoundingClientRect().bottom + END_MARGIN
  const rows = [...scroller.querySelectorAll<HTMLElement>("[data-conversation-item-key]")]
  const last = rows.findLastIndex((row) => row.getBoundingClientRect().bottom <= bottom)
  const seen = new Set(rows.slice(0, last + 1).map((row) => row.dataset["conversationItemKey"]))
  const times = entries.flatMap((entry) => {
    const row = seen.has(entry.id) ? entryRow(entry) : null
    return row?.kind === "for_user" && row.readTo !== null ? [row.readTo] : []
  })
  return times.length === 0 ? null : Math.max(...times)
}
