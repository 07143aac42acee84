import { useEffect, useEffectEvent, useState } from "react"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { MESSAGE_ANCHOR_PREFIX, type Placement } from "../../../talk/scroll/index.ts"
import { useNow } from "../../faces/index.ts"
import { catchUpOf, type CatchUp } from "../rows/catchUp.ts"
import { askEntryId, inlineAsksOf, withAsks } from "../rows/inlineAsks.ts"
import { NEW_LINE_ID } from "../rows/newMarker.ts"
import { entryRow, newLineOf } from "../rows/readRows.ts"
import type { ThreadEntry } from "../rows/Wake.ts"
import type { ReaderSpot, ThreadArrival } from "../stream/threadArrivals.ts"
import type { OpenThread } from "../useThread.ts"
import { entryOfMessage } from "./entryOfMessage.ts"

/** In blocks: who has missed more than that begins with what there is. */
const MAX_SOUGHT = 600
/** In blocks: fewer leave a window empty, though more was said before. */
const MIN_SHOWN = 10
/** In pixels: so much of what was read already stays above the line. */
const LINE_TOP = 96

/** What was there when the thread was opened. */
export interface Opening {
  /** Its last block: what comes behind it comes while somebody reads. */
  readonly lastId: string | null
  readonly hasNew: boolean
  /** The first block that nobody had read. No fold hides where reading ended. */
  readonly firstNewId: string | null
  readonly missed: CatchUp | null
}

export interface Visit {
  /** Up to there the thread was read before, in milliseconds since the epoch. */
  readonly seenAt: number | null
  /** Null until all is there that was missed. */
  readonly opening: Opening | null
  /** Nothing is, as long as it would have to move away at once. */
  readonly isShown: boolean
  /** Where the thread is opened, or what the reader has asked to see. */
  readonly placement: Placement | null
  readonly showEntry: (entryId: string) => void
  /** Also one that is further back than the thread was read until now. */
  readonly showMessage: (messageId: string) => void
  /** Leads to where something new begins. */
  readonly readFrom: (entryId: string) => void
  /** The reader comes back to a page that has stayed open, and had read up to there. */
  readonly beginAgain: (seenAt: number) => void
}

interface VisitState extends Pick<Visit, "seenAt" | "opening"> {
  /** Where the reader has left the thread, on the same page. */
  readonly spot: ReaderSpot | null
  readonly sentKey: string | null
  /** Of a message that the reader wants to see. */
  readonly soughtId: string | null
  /** So many blocks were there when somebody began to look for it. */
  readonly soughtFrom: number
  /** Counts what was to be shown. */
  readonly request: number
}

interface VisitOptions {
  readonly thread: Pick<OpenThread, "stream" | "isSaved" | "older">
  readonly blocks: readonly ThreadEntry[]
  readonly asks: readonly InboxItem[]
  /** Undefined as long as nobody knows: until then the thread has no place to open at. */
  readonly seenAt: number | null | undefined
  readonly arrival: ThreadArrival
  /** Of the last message that the reader has written. */
  readonly sentKey: string | null
}

/** One visit to a thread: it opens where its reader was, or where reading has ended. */
export function useVisit({
  thread: { stream, isSaved, older },
  blocks,
  asks,
  seenAt,
  arrival,
  sentKey
}: VisitOptions): Visit {
  const now = useNow()
  // Who has just written wants to see that, and what comes of it.
  const readTo = sentKey === null ? (seenAt ?? null) : null
  const [visit, setVisit] = useState<VisitState>({
    seenAt: readTo,
    spot: arrival.placement,
    opening: null,
    request: 0,
    soughtId: null,
    soughtFrom: 0,
    sentKey
  })
  const [shown, setShown] = useState<Placement | null>(null)
  const [hasSaved, setHasSaved] = useState(isSaved)

  const { request, opening } = visit
  const spotEntry = visit.spot && entryOfMessage(blocks, visit.spot.messageId)
  const soughtEntry = entryOfMessage(blocks, visit.soughtId)
  const isComplete = opening
    ? visit.soughtId === null || soughtEntry !== null
    : visit.spot?.messageId != null
      ? spotEntry !== null
      : blocks.length >= MIN_SHOWN && reachesBack(blocks, visit.seenAt)
  const isLive = !isSaved && stream?.session != null && seenAt !== undefined
  const canSeek =
    (older.status === "idle" || older.status === "loading") &&
    blocks.length < visit.soughtFrom + MAX_SOUGHT
  const isSeeking = isLive && !isComplete && canSeek
  const isBegun = opening !== null || request > 0
  if (!isBegun && visit.seenAt !== readTo) setVisit({ ...visit, seenAt: readTo })
  else if (isLive && !opening && !isSeeking) {
    setVisit({ ...visit, opening: openingOf(blocks, asks, visit.seenAt, now) })
  }
  if (opening && visit.soughtId !== null && !isSeeking) {
    setVisit({ ...visit, soughtId: null, request: soughtEntry ? request + 1 : request })
    if (soughtEntry) setShown({ itemKey: soughtEntry.id, top: "center", request: request + 1 })
  }
  // Who writes has read what there was.
  if (sentKey !== visit.sentKey) {
    const read = opening && { ...opening, hasNew: false, missed: null }
    setVisit({ ...visit, sentKey, opening: read })
  }
  if (isSaved && !hasSaved) setHasSaved(true)
  const seek = useEffectEvent(() => older.load())
  const isNextPageDue = isSeeking && older.status === "idle"
  useEffect(() => {
    if (isNextPageDue) seek()
  }, [isNextPageDue])

  const show = (place: Placement): void => {
    setVisit({ ...visit, request: request + 1 })
    setShown({ ...place, request: request + 1 })
  }
  return {
    seenAt: visit.seenAt,
    opening,
    isShown: opening !== null || hasSaved,
    placement: shown ?? (visit.spot ? toPlacement(visit.spot, spotEntry) : lineOf(visit)),
    showEntry: (itemKey) => show({ itemKey, top: "center" }),
    showMessage(messageId) {
      // What still waits for an answer is in no block.
      if (inlineAsksOf(asks).some((item) => askEntryId(item) === messageId)) {
        show({ itemKey: messageId, top: "center" })
        return
      }
      setVisit({ ...visit, soughtId: messageId, soughtFrom: blocks.length })
    },
    readFrom: (itemKey) => show({ itemKey, top: LINE_TOP }),
    beginAgain(readTo) {
      setShown(null)
      setVisit({ ...visit, seenAt: readTo, spot: null, opening: null, request: request + 1 })
    }
  }
}

const reachesBack = (blocks: readonly ThreadEntry[], seenAt: number | null): boolean =>
  seenAt === null ||
  blocks.some((block) => {
    const { at } = entryRow(block)
    return at !== null && at <= seenAt
  })

function openingOf(
  blocks: readonly ThreadEntry[],
  asks: readonly InboxItem[],
  seenAt: number | null,
  now: number
): Opening {
  const waiting = inlineAsksOf(asks)
  const firstNewIn = (entries: readonly ThreadEntry[]): string | null =>
    newLineOf(entries.map(entryRow), seenAt)?.rowId ?? null
  return {
    lastId: blocks.at(-1)?.id ?? null,
    hasNew: firstNewIn(withAsks(blocks, waiting)) !== null,
    firstNewId: firstNewIn(blocks),
    missed: catchUpOf(blocks, waiting, seenAt, now)
  }
}

function lineOf({ opening, request }: VisitState): Placement | null {
  if (!opening?.hasNew) return null
  return { itemKey: NEW_LINE_ID, top: LINE_TOP, request }
}

const toPlacement = ({ messageId, top }: ReaderSpot, entry: ThreadEntry | null): Placement | null =>
  entry && { itemKey: entry.id, anchorKey: MESSAGE_ANCHOR_PREFIX + messageId, top }
