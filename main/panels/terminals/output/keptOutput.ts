import type { TerminalOutputEvent, TerminalReplay } from "#shared/desktop/modules/index.ts"
import type { TerminalEntry } from "../TerminalEntry.ts"

/** A long build, and more than most emulators scroll back. */
const MAX_REPLAY_CHARS = 2_000_000
/** One for each key while somebody types. */
const MAX_REPLAY_CHUNKS = 10_000

/** Of a piece that is too long by itself. Less than all, or the next one would push it out whole. */
const KEPT_OF_LONG_CHARS = MAX_REPLAY_CHARS / 2

/** Adds an event and drops the oldest ones. */
export function keepOutput(entry: TerminalEntry, event: TerminalOutputEvent): void {
  const { chunks, lostModes } = entry
  chunks.push(event)
  entry.chars += event.data.length
  while (chunks.length > MAX_REPLAY_CHUNKS || entry.chars > MAX_REPLAY_CHARS) {
    const oldest = chunks.shift()!
    const { data } = oldest
    const lostLength = chunks.length > 0 ? data.length : data.length - KEPT_OF_LONG_CHARS
    lostModes.read(data.slice(0, lostLength))
    if (lostLength < data.length) chunks.unshift({ ...oldest, data: data.slice(lostLength) })
    entry.chars -= lostLength
    entry.hasLostOutput = true
  }
}

/** What a new emulator draws to show what an old one did. */
export function replayChunks({
  chunks,
  hasLostOutput,
  lostModes
}: TerminalEntry): TerminalReplay["chunks"] {
  const [first, ...others] = chunks
  if (!first || !hasLostOutput) return [...chunks]
  // The cut may go through a colour or a character.
  const data = first.data.slice(first.data.indexOf("\n") + 1)
  return [{ ...first, data: lostModes.restore() + data }, ...others]
}
