import { useState } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { formatTime } from "./formatTime.ts"
import { buildPermutationTable, createNoise } from "./noise.ts"
import { RecordingIcon } from "./RecordingIcon.tsx"
import { createFakeFrequencySpectrum, createThinkingFrequencySpectrum } from "./spectrum.ts"
import { useAnimationClock } from "./useAnimationClock.ts"
import { useSmoothFrequencySpectrum } from "./useSmoothFrequencySpectrum.ts"
import { VoiceGrid } from "./VoiceGrid.tsx"

const frequencyBins = 40

function Listening() {
  const timeMs = useAnimationClock(true)
  const [noise] = useState(() => createNoise(buildPermutationTable(Math.random)))
  const [spectrum, setSpectrum] = useState({ timeMs: -1, values: [] as readonly number[] })
  // The loudness of somebody who speaks and breathes.
  const rms = 0.55 + 0.4 * noise(timeMs / 250, 0.5)
  if (spectrum.timeMs !== timeMs) {
    const getNoise = (bin: number) => noise(bin / 3, timeMs / 120)
    const values = createFakeFrequencySpectrum({
      rms,
      frequencyBins,
      bellWidthRatio: 0.22,
      getNoise
    })
    setSpectrum({ timeMs, values })
  }
  return (
    <div className="flex items-center gap-3 p-2 text-ui-sm text-muted tabular-nums">
      <RecordingIcon />
      <VoiceGrid spectrum={useSmoothFrequencySpectrum(spectrum.values)} timeMs={timeMs} />
      {formatTime(timeMs)}
    </div>
  )
}

function Thinking() {
  const timeMs = useAnimationClock(true)
  const [spectrum, setSpectrum] = useState({ timeMs: -1, values: [] as readonly number[] })
  if (spectrum.timeMs !== timeMs) {
    setSpectrum({ timeMs, values: createThinkingFrequencySpectrum({ frequencyBins, timeMs }) })
  }
  return (
    <div className="p-2">
      <VoiceGrid spectrum={spectrum.values} timeMs={timeMs} />
    </div>
  )
}

export default {
  title: "Voice input",
  examples: { Listening, Thinking }
} satisfies GallerySection
