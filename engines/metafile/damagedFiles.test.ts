import { Resvg } from "@resvg/resvg-wasm"
import { beforeAll, expect, it } from "vitest"
import { everyKind } from "./fixtures/everyKind.ts"
import { startResvg } from "./fixtures/startResvg.ts"
import { convertMetafileToSvg, replayToSvgContext } from "./index.ts"
import { writeNode } from "./svg/writeNode.ts"

beforeAll(startResvg)

it("writes an SVG that parses, whatever stands in texts and face names", async () => {
  for (const file of everyKind) {
    const svg = await convertMetafileToSvg(file)
    expect(svg).toMatch(/^<svg/)
    expect(() => new Resvg(svg!)).not.toThrow()
  }
})

it("gives nothing or a sound SVG for damaged files", async () => {
  const random = randomNumbers(7)
  for (let round = 0; round < 600; round++) {
    const file = everyKind[round % everyKind.length]!
    // Unlike the whole conversion, this does not hide what throws.
    const context = await replayToSvgContext(damaged(file, random))
    if (!context) continue
    const parts: string[] = []
    writeNode(await context.toTree(), parts)
    expect(() => new Resvg(parts.join("")), `round ${round}`).not.toThrow()
  }
}, 120_000)

/** Cut short, or with numbers swapped or bytes changed, every other time to the largest or smallest there are. */
function damaged(file: Uint8Array, random: (below: number) => number): Uint8Array {
  const copy = file.slice(0, random(4) === 0 ? random(file.length) : file.length)
  if (copy.length >= 8 && random(3) === 0) {
    const [one, other] = [random(copy.length >> 2) * 4, random(copy.length >> 2) * 4]
    const before = copy.slice(one, one + 4)
    copy.copyWithin(one, other, other + 4)
    copy.set(before, other)
  }
  for (let change = random(6); change >= 0; change--) {
    copy[random(copy.length)] = [0, 255, 127, 128, random(256), random(256)][random(6)]!
  }
  return copy
}

/** The same for each seed, so that a failure can be looked at. */
function randomNumbers(seed: number): (below: number) => number {
  let state = seed
  return (below) => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0
    return Math.floor((state / 2 ** 32) * below)
  }
}
