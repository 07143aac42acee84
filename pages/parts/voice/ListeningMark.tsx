/*
 * Turns a loudness reading, or its absence, into a moving grid. Each tick of the clock makes one
 * raw spectrum, which is smoothed against the previous one and then drawn. The icon and the
 * elapsed time show only while there is a level to read.
 */
import { useState } from "react"
import { formatTime } from "#shared/helpers/values/formatTime.ts"
import { buildPermutationTable, createNoise } from "./noise.ts"
import { RecordingIcon } from "./RecordingIcon.tsx"
import {
  createFakeFrequencySpectrum,
  createThinkingFrequencySpectrum,
  type Spectrum
} from "./spectrum.ts"
import { useAnimationClock } from "./useAnimationClock.ts"
import { useSmoothFrequencySpectrum } from "./useSmoothFrequencySpectrum.ts"
import { VoiceGrid } from "./VoiceGrid.tsx"

const frequencyBins = 40

/** Says that the app listens, for how long and how well. Without a level it works on what it has heard. */
export function ListeningMark({ readLevel }: { readonly readLevel: (() => number) | null }) {
  const timeMs = useAnimationClock(true)
  const [noise] = useState(() => createNoise(buildPermutationTable(Math.random)))
  const [shown, setShown] = useState({ timeMs: -1, spectrum: [] as Spectrum })
  // Setting state while rendering makes React render again at once, and this comparison ends that.
  // The initial -1 differs from the clock's 0, so even the first render gets a spectrum.
  if (shown.timeMs !== timeMs) {
    const spectrum = readLevel
      ? createFakeFrequencySpectrum({
          rms: readLevel(),
          frequencyBins,
          bellWidthRatio: 0.22,
          getNoise: (bin) => noise(bin / 3, timeMs / 120)
        })
      : createThinkingFrequencySpectrum({ frequencyBins, timeMs })
    setShown({ timeMs, spectrum })
  }
  const spectrum = useSmoothFrequencySpectrum(shown.spectrum)
  return (
    <div className="flex items-center gap-3 px-1 text-ui-sm text-muted tabular-nums">
      {readLevel && <RecordingIcon />}
      {readLevel && formatTime(timeMs)}
      <VoiceGrid spectrum={spectrum} timeMs={timeMs} size="sm" />
    </div>
  )
}
