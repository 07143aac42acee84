/*
 * Draws the louder of two voices as a wave of small squares, 20 columns by 4 rows. On each
 * animation frame `useWave` reads both loudnesses, moves a fixed pattern on and scales it;
 * `listCells` turns the levels into squares, coloured by who speaks. The loop runs as long as the
 * component is mounted, but React gets a new wave only when a whole cell or the speaker changes.
 */
import { useEffect, useState } from "react"
import { useMediaQuery } from "../../../base/design-system/index.ts"
import type { TrackReference } from "../room/trackReferenceToMediaStream.ts"
import { getWaveformFill, type WaveformVariant } from "./getWaveformFill.ts"
import { sampleWaveformLevel, WAVEFORM_LEVELS } from "./sampleWaveformLevel.ts"
import { useLoudness } from "./useLoudness.ts"

/**
 * One for each entry of `WAVEFORM_LEVELS`; a 21st column would repeat the first.
 */
const COLUMNS = 20
/**
 * As many as the highest level: with fewer, the top cells would get a negative y.
 */
const ROWS = 4
const CELL = 4
/**
 * From one cell to the next, which leaves a gap of 2. The last gap is taken off the size: 118 by
 * 22.
 */
const STEP = 6
/** Below, nobody speaks. */
const QUIET = 0.08
/**
 * At a loudness of 1; at 0.5 the wave moves on by 6.
 */
const LEVELS_PER_SECOND = 12
/** How much of the last loudness is left after a frame: syllables would flicker. */
const RELEASE = 0.9

interface Wave {
  readonly variant: WaveformVariant
  /** Of each column, in whole cells. */
  readonly levels: readonly number[]
}

/**
 * One shared object, so that setting it again in silence causes no new drawing.
 */
const stillWave: Wave = { variant: "idle", levels: Array.from({ length: COLUMNS }, () => 1) }

export interface WaveformProps {
  readonly own: TrackReference | null
  readonly agent: TrackReference | null
}

/** Whoever speaks, in their colour, as high as they are loud. */
export function Waveform({ own, agent }: WaveformProps) {
  const { variant, levels } = useWave(useLoudness(own), useLoudness(agent))
  return (
    <svg
      aria-hidden
      data-voice={variant}
      width={COLUMNS * STEP - (STEP - CELL)}
      height={ROWS * STEP - (STEP - CELL)}
      className="shrink-0"
    >
      {listCells(levels).map(({ x, y, row, level }) => (
        <rect
          key={`${x} ${y}`}
          x={x}
          y={y}
          width={CELL}
          height={CELL}
          rx={1}
          fill={getWaveformFill(level, row, variant)}
        />
      ))}
    </svg>
  )
}

/** Each column grows from the ground. */
const listCells = (levels: readonly number[]) =>
  levels.flatMap((level, column) =>
    Array.from({ length: level }, (_, index) => {
      // Index 0 is the lowest cell, in row 3 at y 18; the fourth reaches row 0.
      const row = ROWS - 1 - index
      return { x: column * STEP, y: row * STEP, row, level }
    })
  )

function useWave(readOwn: () => number, readAgent: () => number): Wave {
  const [wave, setWave] = useState(stillWave)
  const isCalm = useMediaQuery("(prefers-reduced-motion: reduce)")
  useEffect(() => {
    // At 0 the wave doesn't travel, but its height still follows the voice.
    const levelsPerSecond = isCalm ? 0 : LEVELS_PER_SECOND
    let phase = 0
    let loudness = 0
    let last = performance.now()
    const draw = (now: number): void => {
      frame = requestAnimationFrame(draw)
      const own = readOwn()
      const agent = readAgent()
      // Rises at once and falls slowly: from 1 it takes 24 silent frames to get below `QUIET`.
      loudness = Math.max(own, agent, loudness * RELEASE)
      // The remainder keeps the phase below 20, as `sampleWaveformLevel` requires.
      phase = (phase + ((now - last) / 1000) * levelsPerSecond * loudness) % WAVEFORM_LEVELS.length
      last = now
      setWave((shown) => {
        if (loudness < QUIET) return stillWave
        // While the sound only fades, the last speaker's colour stays; comparing 0 with 0 would
        // turn the agent's wave into the person's.
        const variant =
          Math.max(own, agent) < QUIET ? shown.variant : agent > own ? "active" : "person"
        // A level of 4 at a loudness of 0.5 gives 2 cells, and no column falls below one.
        const levels = stillWave.levels.map((_, column) =>
          Math.max(1, Math.round(sampleWaveformLevel(column, phase) * loudness))
        )
        const isSame =
          variant === shown.variant &&
          levels.every((level, column) => level === shown.levels[column])
        return isSame ? shown : { variant, levels }
      })
    }
    // Set before `draw` first runs, and renewed by each run, so the cleanup cancels the frame that
    // is still to come.
    let frame = requestAnimationFrame(draw)
    return () => cancelAnimationFrame(frame)
  }, [readOwn, readAgent, isCalm])
  return wave
}
