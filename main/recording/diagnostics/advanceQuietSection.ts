/*
 * Joins chunks into quiet sections, with at most one open run for each channel. A chunk of the
 * same category that comes soon enough extends the run, and any other closes it, which adds its
 * count and length to the totals of the channel. The last run has to be closed from outside when
 * the recording ends.
 */
import type { DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import type { QuietCategory, RunningDiagnostics } from "./bundle.ts"

const MAX_QUIET_SECTION_GAP_MS = 1000

/** Follows for how long a side was quiet at a stretch. `category` is null for a chunk with sound. */
export function advanceQuietSection({
  diagnostics,
  channel,
  capturedAtMs,
  category
}: {
  readonly diagnostics: Pick<RunningDiagnostics, "audio" | "quietRuns">
  readonly channel: DesktopAudioChannel
  readonly capturedAtMs: number
  readonly category: QuietCategory | null
}): void {
  // Chunks without volume at 0, 500 and 1,400 ms form one section of 1,400 ms. Another at 2,500
  // comes 1,100 after the last, so it closes that section and opens a new one.
  const run = diagnostics.quietRuns[channel]
  if (
    run &&
    run.category === category &&
    capturedAtMs - run.lastChunkAtMs <= MAX_QUIET_SECTION_GAP_MS
  ) {
    run.lastChunkAtMs = capturedAtMs
    run.chunkCount += 1
    return
  }
  closeQuietSection(diagnostics, channel)
  if (category === null) return
  diagnostics.quietRuns[channel] = {
    category,
    startedAtMs: capturedAtMs,
    lastChunkAtMs: capturedAtMs,
    chunkCount: 1
  }
}

export function closeQuietSection(
  { audio, quietRuns }: Pick<RunningDiagnostics, "audio" | "quietRuns">,
  channel: DesktopAudioChannel
): void {
  const run = quietRuns[channel]
  if (!run) return
  const stats = audio[channel]
  // A section of a single chunk is counted, but with a length of 0.
  const lengthMs = run.lastChunkAtMs - run.startedAtMs
  if (run.category === "no_volume") {
    stats.noVolumeSectionCount += 1
    stats.noVolumeSectionTotalMs += lengthMs
  } else {
    stats.lowVolumeSectionCount += 1
    stats.lowVolumeSectionTotalMs += lengthMs
  }
  // Makes a second close do nothing, so no section is counted twice.
  quietRuns[channel] = null
}
