/*
 * Cuts ranges out of a session's history and leaves a checkpoint where they were: for a whole
 * conversation, for one side of a message, or for a rewind. Both ways of summarizing read the
 * range before they cut it, and do their writes in one database transaction. They also reset the
 * token count to that of the summary. Followers are told to replace their state, since a cut can't
 * be expressed as an addition.
 */
import { randomUUID } from "node:crypto"
import type { CheckpointEntry } from "#shared/desktop/agent-runtime/entries.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { LiveSession } from "./LiveSession.ts"

/**
 * Puts a summary in place of the conversation, which goes on under a new id. A turn that is under way
 * stays whole.
 */
export function compact(session: LiveSession, instructions?: string): void {
  const { history, writer, record, turn } = session
  const id = randomUUID()
  session.runtime.database.atOnce(() => {
    // The end of a range is exclusive: with a turn under way, the cut stops right before that
    // turn's first entry.
    const end = turn
      ? (history.turnAround(turn.prompt.entryId)?.start ?? 0)
      : history.nextPosition()
    const summary = summarize(session, Number.MIN_SAFE_INTEGER, end, instructions)
    history.cut(Number.MIN_SAFE_INTEGER, end)
    // Called while the record still has its old id, because followers know the session by that one
    // until the change below.
    session.events.replace(record.id)
    // The oldest id stays first; `forkSession` relies on this when it names the origin of a copy.
    const formerIds = [...record.formerIds, record.id]
    session.change({ id, formerIds, retriedTurnIds: [] }, { usedTokens: countTokens(summary) })
    writer.add<"checkpoint">({
      type: "checkpoint",
      kind: "compaction",
      details: { summary },
      ...(turn && { turnId: turn.id })
    })
  })
}

/** Replaces all turns on one side of an entry, its own among them, by a summary. */
export function summarizePart(
  session: LiveSession,
  entryId: string,
  scope: "from_here" | "up_to_here"
): CheckpointEntry {
  const { history, writer } = session
  const place = history.turnAround(entryId)
  if (!place)
    throw new RequestFailed("invalid_params", "This message is no longer in the conversation")
  // Ranges cover whole turns: from the start of the entry's turn to the end of the history, or
  // from the very beginning to the end of that turn.
  const [from, to] =
    scope === "from_here"
      ? [place.start, history.nextPosition()]
      : [Number.MIN_SAFE_INTEGER, place.end]
  return session.runtime.database.atOnce(() => {
    const summary = summarize(session, from, to)
    // With a limit of 1 this gives the last entry of the range. It must be read before the cut, as
    // an earlier part's checkpoint takes its creation time from it.
    const [last] = history.readRange(from, to, 1)
    history.cut(from, to)
    const checkpoint: CheckpointEntry = {
      type: "checkpoint",
      id: randomUUID(),
      createdAt: scope === "from_here" ? writer.now() : (last?.createdAt ?? 0),
      updatedAt: writer.now(),
      generationStatus: "completed",
      kind: "summary",
      details: { entryId, scope, summary }
    }
    if (scope === "from_here") history.put(checkpoint)
    else history.putFirst(checkpoint)
    session.change({}, { usedTokens: countTokens(summary) })
    session.events.replace(session.record.id)
    return checkpoint
  })
}

/** Takes a message out of the history, with all that came after it. */
export function rewind(session: LiveSession, entryId: string): CheckpointEntry {
  const { history, writer } = session
  const position = history.positionOf(entryId)
  if (position === undefined) {
    throw new RequestFailed("not_found", "This message is no longer in the conversation")
  }
  // The cut begins at the message itself, not at its turn, so entries before it stay.
  history.cut(position, history.nextPosition())
  session.events.replace(session.record.id)
  return writer.add<"checkpoint">({ type: "checkpoint", kind: "rewind", details: { entryId } })
}

/** The beginnings of the last messages: without a model, nobody can say it shorter. */
function summarize(session: LiveSession, from: number, to: number, instructions?: string): string {
  // The limit counts entries of all types, so with many effects among them fewer than 200 messages
  // reach the summary.
  const lines = session.history.readRange(from, to, SUMMARIZED_ENTRIES).flatMap((entry) => {
    if (entry.type !== "message") return []
    const text = entry.content
      .flatMap((block) => (block.type === "text" ? block.text : []))
      .join(" ")
    // Whitespace is folded before the cut to 200 characters, so each message takes up exactly one
    // line.
    const line = text.replaceAll(/\s+/g, " ").trim()
    return `${entry.role === "user" ? "Asked" : "Answered"}: ${line.slice(0, 200)}`
  })
  return [
    ...(instructions === undefined ? [] : [`With an eye on: ${instructions}`]),
    ...(lines.length > 0 ? lines : ["Nothing was said."])
  ].join("\n")
}

const SUMMARIZED_ENTRIES = 200

/**
 * A rough estimate of four characters to a token, rounded up: 10 characters count as 3 tokens.
 */
const countTokens = (text: string): number => Math.ceil(text.length / 4)
