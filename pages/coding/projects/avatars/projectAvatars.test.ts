/*
 * Holds the avatar's drawing to fixed results, since a picture must be the same on all machines.
 * It checks the random numbers by themselves, then the way from addresses to colours, then the
 * layout of the grid.
 */
import { expect, it } from "vitest"
import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import {
  createCodeProjectAvatarCells,
  createSeededRandom,
  DEFAULT_COLOR,
  getCodeProjectAvatarSeed
} from "./createCodeProjectAvatarCells.ts"

// A change to the generator that alters these numbers also alters the avatars that projects have.
it.each([
  { seed: 1, numbers: [0.6270739406, 0.0027357212, 0.52744704] },
  { seed: 0, numbers: [0.2664292087, 0.0003297457, 0.2232720274] }
])("draws the numbers that other machines draw from $seed", ({ seed, numbers }) => {
  const random = createSeededRandom(seed)
  expect(numbers.map(() => Number(random().toFixed(10)))).toEqual(numbers)
})

/**
 * Everything but the address is the same, so only the address can make two pictures differ.
 */
const repository = (repoUrl: string): RepositoryDraft => ({
  repoUrl,
  provider: "github",
  repoId: "1",
  repoOwner: "tidewater",
  repoName: "shop",
  defaultBranch: "main"
})
const drawFor = (...urls: string[]): string =>
  createCodeProjectAvatarCells(getCodeProjectAvatarSeed(urls.map(repository)))
    .map(({ color }) => color)
    .join(" ")

it("draws one picture for the same repositories, and another for others", () => {
  const shop = "https://github.com/tidewater/shop"
  const till = "https://github.com/tidewater/till"
  // The order is turned round, and one address has a capital and ends in ".git": neither may
  // change the seed.
  expect(drawFor(shop, till)).toBe(drawFor(till, "https://github.com/Tidewater/shop.git"))
  expect(drawFor(shop)).not.toBe(drawFor(till))
})

it("fills the whole grid row by row, also without colours", () => {
  // With an empty palette no colour can be drawn, so each cell falls back to the default.
  const cells = createCodeProjectAvatarCells("seed", [])
  expect(cells).toHaveLength(49)
  // 19 is 2 * 7 + 5, hence row 2 and column 5, both counted from 0.
  expect(cells[19]).toEqual({ row: 2, column: 5, positionKey: "2-5", color: DEFAULT_COLOR })
  expect(new Set(cells.map(({ color }) => color))).toEqual(new Set([DEFAULT_COLOR]))
  expect(new Set(createCodeProjectAvatarCells("seed", ["red"]).map(({ color }) => color))).toEqual(
    new Set(["red"])
  )
})
