/*
 * Checks how gradient colours are spread, how drops fall and leave, and how the loop keeps time.
 * The tests work on a real canvas state without the React component. A density of 1 and a dry rate
 * of 0 take chance out of whether drops appear or dry up; only their columns stay random.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { initializeState, updateAnimationLoop, updateRainDrops, updateState } from "./matrixRain.ts"
import { getColorGradient, mergeProps, type GivenMatrixRainProps } from "./matrixRainProps.ts"

/**
 * The canvas has to be in the document with a size, as the grid is computed from its client width
 * and height.
 */
function startRain(props: GivenMatrixRainProps) {
  const canvas = document.body.appendChild(document.createElement("canvas"))
  canvas.style.cssText = "width: 200px; height: 100px"
  onTestFinished(() => canvas.remove())
  return initializeState(mergeProps(props), canvas)!
}

it.each([
  { colors: [], offsets: [0] },
  { colors: ["red"], offsets: [0] },
  { colors: ["red", "blue"], offsets: [0, 1] },
  { colors: ["red", "blue", "green"], offsets: [0, 0.5, 1] }
])("spreads $colors.length colours", ({ colors, offsets }) => {
  const stops = getColorGradient(mergeProps({ uniformGradient: colors }))
  expect(stops.map(({ offset }) => offset)).toEqual(offsets)
})

it("lets every drop fall through all rows where none dries up", () => {
  const rain = startRain({ density: 1, dryRate: 0 })
  updateRainDrops(rain)
  expect(rain.rainDrops.size).toBe(rain.gridCols * rain.gridRows)
  // Density 0 stops new drops, so only the first batch is followed. After the loop it stands in
  // the last row, and one more step takes it out.
  updateState(mergeProps({ density: 0, dryRate: 0, delay: 100 }), rain)
  for (let row = 1; row < rain.gridRows; row++) updateRainDrops(rain)
  expect(rain.rainDrops.size).toBe(rain.gridCols * rain.gridRows)
  updateRainDrops(rain)
  expect(rain.rainDrops.size).toBe(0)
})

it("leaves out the steps that a long frame has missed", () => {
  const rain = startRain({ density: 1, dryRate: 0, delay: 100 })
  const frames: FrameRequestCallback[] = []
  const request = vi
    .spyOn(window, "requestAnimationFrame")
    .mockImplementation((frame) => frames.push(frame))
  onTestFinished(() => request.mockRestore())
  const rows = () => new Set(Array.from(rain.rainDrops, ({ y }) => y))
  // The step due at 1000 is 250 ms late. One step is drawn, not three, and the next is set to 1000
  // + 3 * 100 = 1300.
  updateAnimationLoop(rain, 1250, 1000)
  expect(rows()).toEqual(new Set([0]))
  updateState(mergeProps({ density: 0, dryRate: 0, delay: 100 }), rain)
  // A step needs a time past the mark, so 1300 itself changes nothing and 1301 does.
  frames.shift()!(1300)
  expect(rows()).toEqual(new Set([0]))
  frames.shift()!(1301)
  expect(rows()).toEqual(new Set([1]))
})
