/*
 * Checks how `renderRects` groups rectangles into moving layers.
 */
import { expect, it } from "vitest"
import { mount } from "../gallery/mount.tsx"
import { renderRects } from "./SivoTaskLoader.tsx"

it("gives neighbours that move alike one layer, and one further on its own", async () => {
  const still = { fill: "currentColor", x: 0, y: 0, width: 50, height: 50, boxes: [] }
  const moving = { ...still, boxes: ["waves"] }
  // The still one ends the first group, so the last starts another although its class is the same:
  // 2 and 1.
  await mount(renderRects([moving, moving, still, moving], 0))
  const layers = Array.from(document.querySelectorAll(".waves"))
  expect(layers.map((layer) => layer.querySelectorAll("rect").length)).toEqual([2, 1])
})
