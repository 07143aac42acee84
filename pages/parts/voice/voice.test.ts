/*
 * Checks the pure helpers behind the voice display: time texts, gradient colours, spectra, cell
 * states and the noise table. Time and randomness are passed in as plain values, so no test waits
 * or depends on chance.
 */
import { expect, it } from "vitest"
import { formatTime } from "#shared/helpers/values/formatTime.ts"
import { getCellState, type CellState } from "./getCellState.ts"
import { interpolateGradientColor } from "./gradient.ts"
import { buildPermutationTable } from "./noise.ts"
import { createFakeFrequencySpectrum, createThinkingFrequencySpectrum } from "./spectrum.ts"

it.each([
  { ms: 0, text: "00:00" },
  { ms: 59_999, text: "00:59" },
  { ms: 3_600_000, text: "01:00:00" }
])("reads $ms ms as $text", ({ ms, text }) => {
  expect(formatTime(ms)).toBe(text)
})

/**
 * Two stops share 0.6 to make a hard edge: exactly there the earlier one counts, and anything
 * beyond is white.
 */
const gradient = [
  { position: 0.2, color: "#000000" },
  { position: 0.6, color: "#0A0a64" },
  { position: 0.6, color: "#ffffff" }
]

it.each([
  { at: 0, color: "#000000" },
  { at: 0.4, color: "#050532" },
  { at: 0.6, color: "#0a0a64" },
  { at: 1, color: "#ffffff" }
])("is $color at $at", ({ at, color }) => {
  expect(interpolateGradientColor(gradient, at)).toBe(color)
  expect(() => interpolateGradientColor([], at)).toThrow("Gradient array must not be empty.")
})

it("is silent at both ends and never louder than it can be shown", () => {
  // Noise of 5 lifts each band far above 1, so the inner ones show the upper clamp and the ends
  // their forced 0.
  const options = { frequencyBins: 9, rms: 1, bellWidthRatio: 0.2, getNoise: () => 5 }
  const voice = createFakeFrequencySpectrum(options)
  expect(voice).toEqual([0, 1, 1, 1, 1, 1, 1, 1, 0])
  const wave = createThinkingFrequencySpectrum({ frequencyBins: 9, timeMs: 700 })
  expect([wave[0], wave[8], Math.max(...wave) <= 1, Math.min(...wave)]).toEqual([0, 0, true, 0])
})

it("lets a cell fade for a while when the voice has left it", () => {
  const look = { color: "#111111", opacity: 0.5 }
  const looks = {
    activeColor: "#222222",
    transition: look,
    inactive: look,
    inactiveTransitionDurationMs: 100
  }
  let state: CellState | undefined
  // The steps fall at 0, 60, 120 and 180 ms. The fade starts at 60, so 120 is still within its 100
  // ms and 180 is not.
  const seen = [true, false, false, false].map((isActive, step) => {
    state = getCellState(state, isActive, step * 60, looks)
    return state.status
  })
  expect(seen).toEqual(["active", "transitioning", "transitioning", "inactive"])
})

it("mixes all numbers of the noise's table, and repeats them", () => {
  // With 0.999 each swap picks the last slot, 255, the far end of the range.
  const table = buildPermutationTable(() => 0.999)
  expect(new Set(table.slice(0, 256)).size).toBe(256)
  expect(table.slice(256)).toEqual(table.slice(0, 256))
})
