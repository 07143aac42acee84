/*
 * Checks the portrait's calculations at chosen moments, without a canvas or a clock. Times are
 * mostly taken from the settings, so the cases follow when those are tuned, while a few results
 * are fixed numbers. Functions that write into a point are checked by what they return and by what
 * that point holds afterwards.
 */
import { describe, expect, it } from "vitest"
import {
  getColorPush,
  getColorTransitionLength,
  getCubeRollTime,
  getRollOffset,
  pickColorVariant,
  sampleColorParticle
} from "./colorRoll.ts"
import { getEyeEmoteSpin, getSleepyEyeClosure } from "./expressions.ts"
import { evaluateCurve, softCurve, stepSpring } from "./maths.ts"
import { getSliceTurn } from "./morph.ts"
import { EYE_EMOTE_SPIN, MORPH, SLEEPY_TIMING } from "./settings.ts"
import { getAvatarGrid, toVoxels } from "./voxels.ts"

it("makes a drawing as deep as the figure is, with what is worn over the coat", () => {
  const voxels = toVoxels(getAvatarGrid("solid bow"))
  // A single place of the drawing, seen through its whole depth: five cubes, all with the bow's
  // paint.
  const bow = voxels.filter(({ x, y }) => x === -6.5 && y === 6.5)
  expect(bow.map(({ z, paint }) => [z, paint])).toEqual([-2, -1, 0, 1, 2].map((z) => [z, "l"]))
})

it("follows a curve through its handles, and stays at its ends beyond them", () => {
  const curve = softCurve(1)
  const values = [-1, 0, 0.5, 1, 2].map((x) => evaluateCurve(curve, x))
  // The ends are returned as they are, but the middle comes from a search and is only close.
  expect(values).toEqual([0, 0, expect.closeTo(0.5, 6), 1, 1])
  // A straight line would give 0.2 here; the soft start lags behind it.
  expect(evaluateCurve(curve, 0.2)).toBeLessThan(0.1)
})

it("moves a spring after a late frame as if little time had passed", () => {
  // Both move for 0.1 seconds and get about a quarter of the way. They differ slightly because the
  // late one takes more, smaller steps; without the limit it would be almost there.
  const [late, usual] = [0.5, 0.1].map((seconds) => {
    const spring = { value: 0, velocity: 0 }
    stepSpring(spring, 1, 9, seconds)
    return spring.value
  })
  expect(late).toBeCloseTo(usual!, 1)
})

describe("another colour", () => {
  it("comes in one of three ways, a forced one once", () => {
    const forced = { current: "rollShake" as const }
    // The first draw of 0.9 is passed over for the forced variant, which is cleared by then. The
    // last 0.9 therefore gives a plain roll.
    const draws = [0.9, 0.1, 0.3, 0.9].map((draw) => pickColorVariant(() => draw, forced))
    expect(draws).toEqual(["rollShake", "rollTickle", "rollShake", "roll"])
  })

  it("tips each cube over by a quarter, and leaves all where they were", () => {
    const offset = { x: 0, y: 0, z: 0 }
    expect(getRollOffset(1, offset)).toBeCloseTo(-Math.PI / 2)
    // After the quarter turn the middle is at its old height, one cube farther back.
    expect(offset).toEqual({ x: 0, y: expect.closeTo(0), z: expect.closeTo(-1) })
    const end = getColorTransitionLength("roll")
    // A cube high up starts late, so this one shows that the transition leaves time enough for the
    // roll.
    expect(getCubeRollTime({ x: 7.5, y: 7.5, z: 2 }, end, 5)).toBe(1)
    expect(getColorPush(end)).toBeCloseTo(0)
  })

  it("throws cubes off that are there only for their life", () => {
    const still = { x: 0, y: 0, z: 0 }
    const particle = {
      origin: { x: 1, y: 2, z: 3 },
      direction: { x: 1, y: 0, z: 0 },
      delay: 1,
      speedScale: 1,
      spinStart: 0,
      spin: 1
    }
    // Before the delay of 1, half a second into the life, and long after it. All three write into
    // the same point.
    const sizes = [0.5, 1.5, 9].map((at) => sampleColorParticle("rollShake", particle, at, still))
    expect(sizes).toEqual([0, expect.closeTo(0.7), 0])
    // Holds the last sample, whose particle is over and so is put back at its origin.
    expect(still).toEqual(particle.origin)
  })
})

it("turns each slice by half a turn, and changes its cubes where it stands edgewise", () => {
  // A single slice has no delay and uses the whole time of the twists. At half, the angle jumps
  // from a quarter turn to minus a quarter turn, where the new cubes take over.
  const turns = [0, 0.5, 1].map((part) => getSliceTurn(0, 1, lerpTwists(part)))
  expect(turns).toEqual([
    { isNew: false, angle: expect.closeTo(0) },
    { isNew: true, angle: expect.closeTo(-Math.PI / 2, 5) },
    { isNew: true, angle: 0 }
  ])
})

const lerpTwists = (part: number): number =>
  MORPH.duration * (MORPH.twists.start + part * (MORPH.twists.end - MORPH.twists.start) + 1e-9)

it("closes tired eyes after they have tried to stay open, and rests glad ones after their turns", () => {
  const { droopEnd, wakeEnd, finalCloseEnd } = SLEEPY_TIMING
  const closures = [0, droopEnd, wakeEnd, finalCloseEnd].map(getSleepyEyeClosure)
  expect(closures).toEqual([0, 0.9, expect.closeTo(0.18), 1])
  const { steps, step, hold } = EYE_EMOTE_SPIN
  // Before the start, at the end of the first eighth, and when all turns are done, where the angle
  // falls back to 0. The first eye has no stagger to add.
  const spins = [-1, step, steps * (step + hold)].map((since) => getEyeEmoteSpin(since, true))
  expect(spins).toEqual([0, expect.closeTo(-Math.PI / 4), 0])
})
