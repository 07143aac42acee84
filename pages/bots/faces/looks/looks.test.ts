/*
 * Checks the way from a bot's id or stored record to its look, and from there to tile, badge and
 * keyframes. Most of it needs no page, as looks, poses and style texts are plain values. Some
 * expectations lean on the order of the lists, such as the fixed row of the green tile, so
 * reordering themes or expressions shows up here.
 */
import { describe, expect, it } from "vitest"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { stripKeyframes } from "./avatarStyles.ts"
import { badgeLayers, composeKivetAvatar, AVATAR_SHAPES } from "./composeKivetAvatar.ts"
import {
  avatarLookOf,
  kivetAvatarLook,
  kivetAvatarLookFor,
  lookForHire,
  OSKA_LOOK,
  SEEDED_COATS,
  SEEDED_WAYS,
  type KivetLook
} from "./looks.ts"
import { COATS, EXPRESSIONS } from "./pixels.ts"
import { AVATAR_THEMES } from "./themes.ts"

/**
 * Steps around the list; adding the length keeps one step back from the first word within it.
 */
const next = <Word>(words: readonly Word[], word: Word, steps: number) =>
  words[(words.indexOf(word) + steps + words.length) % words.length]

describe("a look", () => {
  it("follows from the id, and each seed gives another one", () => {
    const { way, coat } = kivetAvatarLook("market-watcher")
    // A seed shifts the way by one step and the coat by two.
    expect(kivetAvatarLook("market-watcher", 1)).toMatchObject({
      way: next(SEEDED_WAYS, way, 1),
      coat: next(SEEDED_COATS, coat, 2)
    })
    expect(kivetAvatarLook("market-watcher", -1).way).toBe(next(SEEDED_WAYS, way, -1))
    // The very same object, as the chief's look is a constant that no seed touches.
    expect(kivetAvatarLook(OSKA_BOT_ID, 7)).toBe(OSKA_LOOK)
  })

  it("takes the words that a bot can wear, and its own for all others", () => {
    const own = kivetAvatarLook("bot")
    // Pink is no way and gives place to the bot's own; ears aren't read from the record at all.
    const stored = { way: "pink", coat: "hood", ears: "long" }
    expect(kivetAvatarLookFor("bot", stored)).toEqual({ ...own, coat: "hood" })
    expect(kivetAvatarLookFor("bot", "hood")).toBeNull()
  })

  it("is that of its template until somebody changes it", () => {
    const template = { way: "red", coat: "boots", accessory: "bow" }
    const row = { botId: "bot", avatarDefaultLook: template }
    expect(avatarLookOf({ ...row, avatarLook: template })).toMatchObject(template)
    // The words left out come from the template, not from the id.
    expect(avatarLookOf({ ...row, avatarLook: { way: "blue" } })).toMatchObject({
      ...template,
      way: "blue"
    })
    // A template alone doesn't count as dressed: without a stored look the answer is null.
    expect(avatarLookOf(row)).toBeNull()
  })

  it("of somebody new has a colour that nobody wears with it", () => {
    const role: KivetLook = { way: "grey", coat: "solid", ears: "round", accessory: "none" }
    const wearing = (way: string) => ({ botId: way, avatarLook: { ...role, way } })
    // The search starts at grey, which is taken, and wraps around from the end of the list to its
    // first way.
    expect(lookForHire(role, [wearing("grey")])?.way).toBe(SEEDED_WAYS[0])
    expect(lookForHire(role, SEEDED_WAYS.map(wearing))).toBeNull()
  })
})

it("draws each coat and expression as wide as a tile", () => {
  const rows = [...Object.values(COATS), ...Object.values(EXPRESSIONS)].flat()
  expect(new Set(rows.map((row) => row.length))).toEqual(new Set([16]))
})

it("finds the tile of a face, and puts the badge's pixels together", () => {
  const composed = composeKivetAvatar({ ...OSKA_LOOK, way: "green" }, "working", 1)
  expect(composed).toMatchObject({
    column: AVATAR_SHAPES.indexOf("tuft scarf"),
    row: 9,
    offsetY: 1 / 16,
    badge: []
  })
  const { fill, outline } = AVATAR_THEMES.red
  // The first two letters make one run 1 unit wide, the last one a run of 0.5. Top 2 and shift 1
  // put both at y = 1 + 1 + 1 = 3.
  expect(badgeLayers({ left: 0, top: 2, rows: ["oofo"] }, AVATAR_THEMES.red, 1)).toEqual([
    { color: outline, path: "M11 3h1v0.5h-1zM12.5 3h0.5v0.5h-0.5z" },
    { color: fill, path: "M12 3h0.5v0.5h-0.5z" }
  ])
})

it("shifts the strip frame by frame", () => {
  // Of 400 ms in all, the second frame starts after 100 and the third after 200, hence 25% and
  // 50%.
  const frames = [100, 100, 200].map((durationMs) => ({ durationMs }))
  expect(stripKeyframes("working", { loop: true, frames })).toBe(
    "@keyframes chonk-working{0%{translate:-0em}25%{translate:-1em}50%{translate:-2em}100%{translate:-2em}}"
  )
})
