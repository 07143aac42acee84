/*
 * Measures how smoothly a build effect plays in a real page. It draws a slide, gives each of its
 * shapes the same effect in one step and counts animation frames while that step plays. The
 * function is put on the global object so that it can be called from outside the module.
 */
import type { SlideBuild } from "#engines/presentation/index.ts"
import { createBuildPlayer } from "../presenting/builds/createBuildPlayer.ts"
import { resolveTargets } from "../presenting/builds/resolveTargets.ts"

const nodeIds = Array.from({ length: 8 }, (_, place) => String(place))

/** Eight boxes with a text each, on the whole window. */
const slide = `<svg viewBox="0 0 960 540" style="display: block; width: 100vw; height: 100vh">${nodeIds
  .map((nodeId, place) => {
    const [x, y] = [60 + (place % 4) * 220, 60 + Math.floor(place / 4) * 240]
    return `<g data-element="${nodeId}"><rect x="${x}" y="${y}" width="180" height="180" rx="12" fill="#2a7f9e"/><text x="${x + 20}" y="${y + 90}" font-size="24" fill="#fff">Low Tide</text></g>`
  })
  .join("")}</svg>`

/** Plays an effect on all shapes of a slide. Gives the frames of its first second that were missed. */
async function countMissedFrames(effect: SlideBuild["effect"]): Promise<number> {
  document.body.innerHTML = slide
  const root = document.querySelector("svg")!
  const entries = nodeIds.map((nodeId) => {
    const target = { kind: "shape", nodeId } as const
    const build: SlideBuild = {
      step: 1,
      delayMs: 0,
      durationMs: 1200,
      presetClass: "entrance",
      target,
      effect
    }
    return { build, targets: resolveTargets(root, target, new Set()) }
  })
  const player = createBuildPlayer(root, entries, { reducedMotion: false })
  player.show(0)
  const playback = player.play(1)
  let frames = 0
  const start = performance.now()
  // The builds last 1200 ms, so the effect is still under way for the whole second that is
  // counted.
  while (performance.now() - start < 1000) {
    await new Promise(requestAnimationFrame)
    frames += 1
  }
  playback.finish()
  player.dispose()
  // Measured against 60 frames a second: 52 frames give 8 missed, and a faster display, which may
  // count more than 60, gives 0.
  return Math.max(0, 60 - frames)
}

Object.assign(globalThis, { countMissedFrames })
