/*
 * Reads the loudness of the stream every 60 ms and turns it into twenty heights for VoiceGrid.
 * Time and heights sit in one state, so they belong to the same step. Without a stream the
 * loudness is 0, and the wave moves on at the silent height.
 */
import { useEffect, useState } from "react"
import { VoiceGrid } from "../../../parts/voice/index.ts"
import { followLoudness } from "./followLoudness.ts"
import { sampleWaveformLevel, WAVEFORM_LEVELS } from "./sampleWaveformLevel.ts"

const COLUMNS = 20
const STEP_MS = 60
const PHASE_PER_MS = 0.006
/** Somebody who is silent sees that the app listens all the same. */
const SILENT = 0.15

const waveAt = (timeMs: number, loudness: number) => ({
  timeMs,
  spectrum: Array.from({ length: COLUMNS }, (_, column) => {
    // After 1000 ms the phase is 6; at about 2667 ms it reaches 16 and wraps to 0.
    const phase = (timeMs * PHASE_PER_MS) % WAVEFORM_LEVELS.length
    return Math.max(SILENT, loudness) * sampleWaveformLevel(column, COLUMNS, phase)
  })
})

/** A wave as high as the voice is loud. */
export function Waveform({ stream }: { readonly stream: MediaStream | null }) {
  const [wave, setWave] = useState(() => waveAt(0, 0))
  useEffect(() => {
    const start = performance.now()
    const loudness = stream && followLoudness(stream)
    const step = (): void => setWave(waveAt(performance.now() - start, loudness?.read() ?? 0))
    const timer = setInterval(step, STEP_MS)
    return () => {
      clearInterval(timer)
      loudness?.stop()
    }
  }, [stream])
  return <VoiceGrid size="sm" spectrum={wave.spectrum} timeMs={wave.timeMs} />
}
