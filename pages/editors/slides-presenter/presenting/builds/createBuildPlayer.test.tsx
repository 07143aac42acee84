/*
 * Plays builds on a real SVG and checks what the browser makes of them: box, opacity, visibility
 * and clip path, as measured after a seek or at rest. It needs an engine with layout and the Web
 * Animations API. The slide is twice as large on the screen, so expected pixels are twice the
 * slide's units.
 */
import { afterEach, expect, it } from "vitest"
import type { SlideBuild } from "#engines/presentation/index.ts"
import { createBuildPlayer } from "./createBuildPlayer.ts"
import { resolveTargets } from "./resolveTargets.ts"

/** A slide of 200 by 100, twice as large on the screen, with a turned box of 20 by 20 around 50, 50. */
function mountSlide(): SVGSVGElement {
  const host = document.createElement("div")
  host.style.cssText = "position: fixed; left: 0; top: 0; width: 400px; height: 200px"
  host.innerHTML = `<svg viewBox="0 0 200 100" style="display: block; width: 100%; height: 100%">
    <g data-element="2"><rect x="-10" y="-10" width="20" height="20" transform="translate(50 50) rotate(90)"/></g>
    <g data-element="3"><rect width="200" height="1"/><g data-paragraph="0"><text x="100" y="50">one two</text></g></g>
  </svg>`
  document.body.append(host)
  return host.querySelector("svg")!
}
afterEach(() => document.body.replaceChildren())

const aBuild = (build: Partial<SlideBuild>): SlideBuild => ({
  step: 1,
  delayMs: 0,
  durationMs: 1000,
  presetClass: "entrance",
  target: { kind: "shape", nodeId: "2" },
  effect: { kind: "appear" },
  ...build
})

function play(...builds: SlideBuild[]) {
  const root = mountSlide()
  const entries = builds.map((build) => ({
    build,
    targets: resolveTargets(root, build.target, new Set())
  }))
  const player = createBuildPlayer(root, entries, { reducedMotion: false })
  const box = root.querySelector<SVGGraphicsElement>("[data-element='2']")!
  // Position and width in pixels, then opacity, all rounded: an opacity below 0.5 counts as 0.
  const look = () => {
    const { left, top, width } = box.getBoundingClientRect()
    const { visibility, opacity } = getComputedStyle(box)
    return visibility === "hidden" ? "hidden" : [left, top, width, Number(opacity)].map(Math.round)
  }
  return { root, player, look }
}

/**
 * The box reaches from 40 to 60 on the slide, so from 80 to 120 pixels.
 */
const DRAWN = [80, 80, 40, 1]
const grow = {
  change: { kind: "scale", x: 2, y: 2 },
  delayMs: 0,
  durationMs: 1000,
  repeat: 1,
  autoReverse: false
} as const

// Flights begin just outside the slide: at -40 the box of 40 pixels ends at the left edge, at 400,
// 200 it touches the bottom-right corner. The zoom starts 20 pixels wide around the same middle,
// 100.
it.each([
  { effect: { kind: "fly", edge: "left" } as const, starts: [-40, 80, 40, 1] },
  { effect: { kind: "fly", edge: "bottom-right" } as const, starts: [400, 200, 40, 1] },
  { effect: { kind: "fade" } as const, starts: [80, 80, 40, 0] },
  {
    effect: { kind: "zoom", from: 0.5, origin: "shape", fade: false } as const,
    starts: [90, 90, 20, 1]
  }
])("lets a shape come: $effect.kind $effect.edge", async ({ effect, starts }) => {
  const { player, look } = play(aBuild({ effect }))
  player.show(0)
  expect(look()).toBe("hidden")
  const playback = player.play(1)
  // Just after the start, when the shape is visible but has hardly moved.
  playback.seek(0.01)
  expect(look()).toEqual(starts)
  playback.finish()
  expect(await playback.finished).toBe("finished")
  expect(look()).toEqual(DRAWN)
  player.show(1)
  expect(look()).toEqual(DRAWN)
})

it("moves and grows a shape at once, and leaves it so", () => {
  const { player, look } = play(
    aBuild({
      presetClass: "emphasis",
      emphasis: { behaviours: [grow], repeat: 1, autoReverse: false }
    }),
    aBuild({
      presetClass: "path",
      path: {
        editMode: "fixed",
        commands: [
          { kind: "move", x: 0, y: 0 },
          { kind: "line", x: 0.5, y: 0 }
        ]
      }
    })
  )
  const playback = player.play(1)
  playback.seek(500)
  // Halfway the middle is at 100 + 0.25 * 400 = 200 and the width is 1.5 * 40 = 60, so the left
  // edge is at 170. At the end it is at 300 - 40 = 260.
  expect(look()).toEqual([170, 70, 60, 1])
  player.show(1)
  expect(look()).toEqual([260, 60, 80, 1])
  player.show(0)
  expect(look()).toEqual(DRAWN)
})

it("types a text word by word", () => {
  const { root, player } = play(
    aBuild({
      target: { kind: "paragraphs", nodeId: "3", start: 0, end: 0 },
      iterate: { by: "word", intervalMs: 500, durationMs: 500, backwards: false }
    })
  )
  const text = root.querySelector("[data-paragraph]")!
  const clipAt = (timeMs: number) => {
    // Each call starts the step anew, which cancels the animations of the call before.
    player.play(1).seek(timeMs)
    return getComputedStyle(text).clipPath
  }
  // At 100 ms the clip ends after the first word, at 700 ms it includes the second, and at 1000 ms
  // the text has no clip.
  expect(clipAt(100)).toMatch(/^polygon\(0% 0%, 0% 0%, [34]\d/)
  expect(clipAt(700)).toMatch(/^polygon\(0% 0%, 0% 0%, 100% 0%/)
  expect(clipAt(1000)).toBe("none")
})
