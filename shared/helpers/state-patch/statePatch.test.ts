/*
 * Checks that patches made from two states lead from one to the other, and that applying them
 * never alters the given state. Fixed tables pin the exact patches, results and refusals, while a
 * run over generated states covers combinations that the tables leave out. `diff` and `apply` are
 * tested against each other, so a change in how one reads paths or list places shows up in the
 * other. The last groups cover the reading of pointers and the schema that lets patches in.
 */
import { describe, expect, it } from "vitest"
import { z } from "zod"
import {
  addAppendTextPatch,
  apply,
  applyPatch,
  createPatchSchema,
  diff,
  getAtPath,
  removeAppendTextPatch,
  type StatePatch
} from "./index.ts"

const message = (id: number, text = "") => ({ id, text })
/**
 * `diff` falls back to this patch when either state is no container, when the two are of different
 * kinds, or when a path would be taken for the whole state.
 */
const root = (value: unknown): StatePatch => ({ op: "replace", path: "/", value })

describe("diff", () => {
  // The order within `patches` counts. When messages leave the middle, place 2 goes before place
  // 1, since removing 1 first would shift the other message to place 1 and leave "/2" pointing at
  // the one that stays.
  it.each<{ change: string; from: unknown; to: unknown; patches: StatePatch[] }>([
    { change: "no state before", from: undefined, to: 1, patches: [root(1)] },
    { change: "a number becomes an object", from: 1, to: {}, patches: [root({})] },
    { change: "a list becomes an object", from: [], to: {}, patches: [root({})] },
    {
      change: "a text grows",
      from: { t: "ab" },
      to: { t: "abc" },
      patches: [{ op: "append", path: "/t", value: "c" }]
    },
    {
      change: "a text changes",
      from: { t: "ab" },
      to: { t: "xb" },
      patches: [{ op: "replace", path: "/t", value: "xb" }]
    },
    {
      change: "keys need escapes",
      from: { "a/b": 1, "a~1": 1 },
      to: { "a/b": 2 },
      patches: [
        { op: "replace", path: "/a~1b", value: 2 },
        { op: "remove", path: "/a~01" }
      ]
    },
    {
      change: "a key without a name, whose path would be that of the whole state",
      from: { "": 1, a: 1 },
      to: { "": 2, a: 1 },
      patches: [root({ "": 2, a: 1 })]
    },
    {
      change: "the last message grows, and another one comes",
      from: [message(1, "a"), message(2, "b")],
      to: [message(1, "a"), message(2, "bc"), message(3)],
      patches: [
        { op: "append", path: "/1/text", value: "c" },
        { op: "add", path: "/2", value: message(3) }
      ]
    },
    {
      change: "messages leave the middle",
      from: [1, 2, 3, 4].map((id) => message(id)),
      to: [message(1), message(4)],
      patches: [
        { op: "remove", path: "/2" },
        { op: "remove", path: "/1" }
      ]
    }
  ])("$change", ({ from, to, patches }) => {
    expect(diff(from, to)).toEqual(patches)
    // The same patches are applied as well, so a row cannot pin a list that fails to lead to its
    // own `to`.
    expect(apply(from, patches)).toEqual(to)
  })

  it("leads from any state to any other", () => {
    // The fixed seed gives the same states in each run of the test, so a failure can be repeated.
    let seed = 1
    const below = (limit: number): number => {
      // The product stays below 2 ** 53 and is therefore exact. The modulus is prime, so a seed
      // that starts at 1 never becomes 0, where it would stick.
      seed = (seed * 48_271) % 2_147_483_647
      return seed % limit
    }
    // At depth 3 only plain values are drawn, which ends the recursion. "a", "ab" and "abc" begin
    // alike, so that some replacements turn into appends.
    const anyState = (depth = 0): unknown => {
      const values = Array.from({ length: below(5) }, () =>
        depth < 3 && below(3) > 0 ? anyState(depth + 1) : ["a", "ab", "abc", 1, null][below(5)]
      )
      if (below(2) === 0) return values
      // Keys may be drawn twice, and then the last value wins. The choice holds the awkward ones:
      // no name, a slash, a tilde, and "0", which looks like a place in a list.
      return Object.fromEntries(
        values.map((value) => [["", "a", "a/b", "~1", "0"][below(5)], value])
      )
    }
    for (let run = 0; run < 2000; run++) {
      const [from, to] = [anyState(), anyState()]
      expect(apply(from, diff(from, to))).toEqual(to)
    }
  })
})

it("reads each patch of a list on what the earlier ones have left", () => {
  // Once "a" is removed, "/list/0" means "x". Both functions must follow that: "xy" adds "y" to
  // "x", and "xyz" adds "z" to "xy". Read against the first state, the path would still give "a",
  // and no append would come of it.
  const state = { list: ["a", "x"] }
  const replaced: StatePatch[] = [
    { op: "remove", path: "/list/0" },
    { op: "replace", path: "/list/0", value: "xy" },
    { op: "replace", path: "/list/0", value: "xyz" }
  ]
  const appended: StatePatch[] = [
    { op: "remove", path: "/list/0" },
    { op: "append", path: "/list/0", value: "y" },
    { op: "append", path: "/list/0", value: "z" }
  ]
  expect(addAppendTextPatch(state, replaced)).toEqual(appended)
  expect(removeAppendTextPatch(state, appended)).toEqual(replaced)
})

it("keeps apart what a patch has copied", () => {
  const state = { a: { list: [1] } }
  // The first patch makes the draft own copies of `a` and its list. The copy then puts that same
  // object under `b`, so unless the draft forgets what it owns, the third patch would add 3 to
  // both lists.
  const patches: StatePatch[] = [
    { op: "add", path: "/a/list/-", value: 2 },
    { op: "copy", from: "/a", path: "/b" },
    { op: "add", path: "/b/list/-", value: 3 }
  ]
  expect(apply<unknown>(state, patches)).toEqual({ a: { list: [1, 2] }, b: { list: [1, 2, 3] } })
  expect(state).toEqual({ a: { list: [1] } })
})

describe("applyPatch", () => {
  // All rows share this object, so one patch that changed it in place would spoil the rows after
  // it.
  const state = { t: "ab", n: 1, list: [1, 2], deep: { a: 1 } }

  // An append that meets no text changes nothing and does not throw. A move removes first: [1, 2]
  // becomes [2], and 1 then goes in at place 1, the end. `Object.fromEntries` makes "__proto__" a
  // key of its own, which a plain `__proto__: 1` in a literal would not.
  it.each<{ patch: StatePatch; result: unknown }>([
    { patch: { op: "append", path: "/t", value: "c" }, result: { ...state, t: "abc" } },
    { patch: { op: "append", path: "/n", value: "c" }, result: state },
    { patch: { op: "append", path: "/none", value: "c" }, result: state },
    { patch: { op: "add", path: "/list/1", value: 9 }, result: { ...state, list: [1, 9, 2] } },
    { patch: { op: "add", path: "/list/-", value: 9 }, result: { ...state, list: [1, 2, 9] } },
    { patch: { op: "remove", path: "/list/0" }, result: { ...state, list: [2] } },
    {
      patch: { op: "copy", from: "/n", path: "/deep/b" },
      result: { ...state, deep: { a: 1, b: 1 } }
    },
    { patch: { op: "move", from: "/list/0", path: "/list/1" }, result: { ...state, list: [2, 1] } },
    { patch: { op: "copy", from: "/deep", path: "/" }, result: { a: 1 } },
    { patch: { op: "test", path: "/", value: structuredClone(state) }, result: state },
    {
      patch: { op: "add", path: "/__proto__", value: 1 },
      result: Object.fromEntries([...Object.entries(state), ["__proto__", 1]])
    }
  ])("$patch.op at $patch.path", ({ patch, result }) => {
    const before = structuredClone(state)
    const next = applyPatch<unknown>(state, patch) as typeof state
    expect(next).toEqual(result)
    expect(state).toEqual(before)
    // What lies off the changed path must be the very same object, not an equal copy.
    if (patch.path.startsWith("/list")) expect(next.deep).toBe(state.deep)
  })

  // Inherited names and a list's `length` count as absent. With two items, an add may name places
  // 0 to 2 or "-", so 4 is refused.
  it.each<StatePatch>([
    { op: "test", path: "/n", value: 2 },
    { op: "replace", path: "/none", value: 1 },
    { op: "replace", path: "/list/length", value: 0 },
    { op: "add", path: "/list/4", value: 1 },
    { op: "add", path: "/__proto__/polluted", value: 1 },
    { op: "remove", path: "/toString" },
    { op: "copy", from: "/none", path: "/a" },
    { op: "move", from: "/deep", path: "/deep/a/b" }
  ])("refuses $op at $path", (patch) => {
    // The index does not export the error class, so its name has to identify it.
    expect(() => applyPatch<unknown>(state, patch)).toThrow(
      expect.objectContaining({ name: "JsonPatchError" })
    )
  })
})

// "~1" must be decoded before "~0": the other way round, "a~01" would become "a~1" and then "a/".
it.each([
  { path: "", value: { "a/b": 1 }, found: { "a/b": 1 } },
  { path: "/", value: 1, found: 1 },
  { path: "/a~1b", value: { "a/b": 1 }, found: 1 },
  { path: "/a~01", value: { "a~1": 1 }, found: 1 },
  { path: "/list/1", value: { list: [1, 2] }, found: 2 },
  { path: "a", value: { a: 1 }, found: undefined },
  { path: "/constructor", value: {}, found: undefined }
])("finds $found at '$path'", ({ path, value, found }) => {
  expect(getAtPath(path, value)).toEqual(found)
})

describe("createPatchSchema", () => {
  // The schema checks the value of a root patch only. Inner values pass unchecked, which is why
  // null is accepted at "/t" although `t` is a string.
  const schema = createPatchSchema(z.object({ t: z.string() }))
  const onlyWhole = "Root patches must replace the complete root value"

  it.each<StatePatch>([
    { op: "replace", path: "/", value: { t: "" } },
    { op: "append", path: "/t", value: "a" },
    { op: "add", path: "/t", value: null },
    { op: "remove", path: "/t" },
    { op: "test", path: "/", value: 1 },
    { op: "move", path: "/", from: "/t" }
  ])("takes $op at $path", (patch) => {
    expect(schema.parse(patch)).toEqual(patch)
  })

  // A root value of the wrong form is reported through the path rule of the inner patches, not as
  // a wrong type of `t`.
  it.each([
    { patch: { op: "replace", path: "/", value: { t: 1 } }, message: onlyWhole },
    { patch: { op: "add", path: "/", value: { t: "" } }, message: onlyWhole },
    { patch: { op: "append", path: "/", value: "a" }, message: onlyWhole },
    { patch: { op: "remove", path: "/" }, message: onlyWhole },
    { patch: { op: "append", path: "/t", value: 1 }, message: "Invalid input" },
    { patch: { op: "swap", path: "/t" }, message: "Invalid input" }
  ])("refuses $patch.op of $patch.value at $patch.path", ({ patch, message }) => {
    expect(schema.safeParse(patch).error?.issues[0]?.message).toBe(message)
  })
})
