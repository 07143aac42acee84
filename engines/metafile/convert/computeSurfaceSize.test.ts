/*
 * Checks how picture sizes are fitted to their limits and how background texts become colour
 * channels. Both tables state exact results, so rounding and fallbacks are covered too.
 */
import { expect, it } from "vitest"
import { computeSurfaceSize } from "./computeSurfaceSize.ts"
import { parseBackground } from "./parseBackground.ts"

it.each([
  { when: "a scale below one counts as one", args: [100, 50, 0, 0, 0.5], size: [100, 50, 1] },
  { when: "a scale has its limit", args: [100, 50, 0, 0, 10], size: [400, 200, 4] },
  { when: "it must not be wider", args: [1000, 500, 400, 0, 1], size: [400, 200, 0.4] },
  { when: "it must not be higher", args: [1000, 500, 400, 100, 1], size: [200, 100, 0.2] },
  { when: "a side is too long", args: [42_000, 21_000, 0, 0, 1, 4200], size: [4200, 2100, 0.1] }
] as const)("keeps the whole picture when $when", ({ args, size }) => {
  // What follows the two sides goes on in parameter order: greatest width, greatest height, scale,
  // longest side. A 0 sets no limit. With 400 and 100, 1000×500 first becomes 400×200, then
  // 200×100 at 0.2.
  const [width, height, ...limits] = args
  const { w, h, scaleX, scaleY } = computeSurfaceSize(width, height, ...limits)
  expect([w, h, scaleX, scaleY]).toEqual([...size, size[2]])
})

it.each([
  { color: " #0aF ", rgb: [0, 170, 255] },
  { color: "#000000", rgb: [0, 0, 0] },
  { color: "red", rgb: [255, 255, 255] },
  { color: undefined, rgb: [255, 255, 255] }
])("reads a background of $color", ({ color, rgb }) => {
  expect(parseBackground(color)).toEqual(rgb)
})
