/*
 * Checks the parts of the dictation window that need no page: the choice of a microphone, the
 * names of shortcut keys, and the numbers behind the moving tiles and the wave. Chance is passed
 * in as a function, so the results are fixed.
 */
import { expect, it } from "vitest"
import type { AudioInput } from "#shared/desktop/dictation/index.ts"
import { canOpenAtPress, chooseMicrophone } from "./capture/chooseMicrophone.ts"
import { moveTiles, SURFACE_ROWS, type Tile } from "./look/moveTiles.ts"
import { sampleWaveformLevel, WAVEFORM_LEVELS } from "./look/sampleWaveformLevel.ts"
import { getModifierSymbols, parseShortcut } from "./look/shortcutKeys.ts"

/**
 * Without a group of its own an input gets its id as one, so two inputs share a group just where a
 * test says so.
 */
const anInput = (deviceId: string, groupId = deviceId, isBuiltIn = false): AudioInput => ({
  deviceId,
  groupId,
  isBuiltIn,
  kind: "audioinput",
  label: deviceId
})
const laptop = anInput("laptop", "board", true)
const headset = anInput("headset")
/**
 * An output, to show that its id is not accepted as a microphone.
 */
const speakers = { ...anInput("speakers"), kind: "audiooutput" }

it.each([
  { when: "it is there", chosen: "headset", canUseBuiltIn: true, is: "headset" },
  { when: "it is unplugged", chosen: "gone", canUseBuiltIn: true, is: "laptop" },
  { when: "the lid is closed", chosen: "gone", canUseBuiltIn: false, is: null },
  { when: "it hears nothing", chosen: "speakers", canUseBuiltIn: false, is: null }
])("listens to the chosen microphone, or another one: $when", ({ chosen, canUseBuiltIn, is }) => {
  // With "gone" chosen, the laptop's built-in microphone steps in. Once that is excluded, the
  // headset is not taken in its place, and null leaves the choice to the system.
  expect(chooseMicrophone([speakers, headset, laptop], chosen, canUseBuiltIn)).toBe(is)
})

it.each([
  {
    when: "the laptop's own is the system's choice",
    inputs: [anInput("default", "board")],
    can: true
  },
  { when: "the system chose another one", inputs: [anInput("default", "headset")], can: false },
  { when: "nobody tells the system's choice", inputs: [], can: false }
])(
  "opens a microphone before it is certain only where nobody notices: $when",
  ({ inputs, can }) => {
    // The laptop's group is "board", so it may open early when the default input has that group
    // too.
    expect(canOpenAtPress([...inputs, laptop, headset], "laptop")).toBe(can)
    // The headset is not built in, which rules it out in all three cases, even where it is the
    // system's choice.
    expect(canOpenAtPress([...inputs, laptop, headset], "headset")).toBe(false)
  }
)

it("names the keys of a shortcut, with their side", () => {
  expect(parseShortcut("")).toEqual([])
  // The side is split off a modifier, while "Left" alone remains a key.
  expect(parseShortcut("RightAlt + Left")).toEqual([{ key: "Alt", side: "right" }, { key: "Left" }])
  // The character after the arrow asks for its plain text form instead of an emoji.
  expect(getModifierSymbols(true)["Enter"]).toBe("↩\u{fe0e}")
})

it("moves tiles only to free cells, and asks for a second chance only when one moves", () => {
  const draws: number[] = []
  // Gives the listed values in turn, then zeros, and notes each draw so that the test can count
  // them.
  const drawing = (values: readonly number[]) => () => {
    const value = values[draws.length] ?? 0
    draws.push(value)
    return value
  }
  expect(moveTiles([{ column: 0, row: 0 }], 4, drawing([0.99]))).toEqual([{ column: 0, row: 0 }])
  // The high first draw left the tile in place, and no second was made.
  expect(draws).toEqual([0.99])
  // Fills the single column completely, so that no tile has a free cell to go to.
  const full = Array.from({ length: SURFACE_ROWS }, (_, row): Tile => ({ column: 0, row }))
  expect(moveTiles(full, 1, () => 0)).toEqual(full)
  expect(moveTiles([{ column: 0, row: 0 }], 4, () => 0)).toEqual([{ column: 1, row: 0 }])
})

it("scrolls a wave that never goes flat", () => {
  const count = WAVEFORM_LEVELS.length
  const [first, second] = WAVEFORM_LEVELS as readonly [number, number]
  // With twice as many positions as levels, position 0 falls on the first level and position 1
  // halfway to the second.
  expect(sampleWaveformLevel(0, 2 * count, 0)).toBe(first)
  expect(sampleWaveformLevel(1, 2 * count, 0)).toBeCloseTo((first + second) / 2)
  expect(sampleWaveformLevel(0, count, count - 1)).toBe(second)
  expect(sampleWaveformLevel(0, count, 2 * count + 1)).toBe(0)
})
