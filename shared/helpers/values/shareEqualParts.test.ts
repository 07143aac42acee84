/*
 * Tests `shareEqualParts` on two things: which objects keep their identity, seen with `toBe`, and
 * that the result still equals the fresh value, seen with `toEqual` or `toStrictEqual`.
 */
import { expect, it } from "vitest"
import { shareEqualParts } from "./shareEqualParts.ts"

/**
 * A function, not a constant: each call builds new objects, dates and arrays, so an identity that
 * holds later can only come from the sharing.
 */
const chats = () => [
  { id: "a", updatedAt: new Date(1), tags: ["x"] },
  { id: "b", updatedAt: new Date(2), tags: [] }
]

it("keeps all of an answer that says nothing new, dates too", () => {
  const known = { items: chats(), next: undefined }
  expect(shareEqualParts(known, { items: chats(), next: undefined })).toBe(known)
})

it("keeps what stands beside a change", () => {
  const known = chats()
  const fresh = chats()
  fresh[1]!.updatedAt = new Date(3)
  const shared = shareEqualParts(known, fresh) as typeof known
  expect(shared).toEqual(fresh)
  // The first chat is equal throughout, so the known object itself comes back. The second is a new
  // object because its date differs, yet its equal, empty `tags` are still the known array.
  expect(shared[0]).toBe(known[0])
  expect(shared[1]?.tags).toBe(known[1]?.tags)
})

// Near misses, each for one check. A dropped key or item is caught by comparing lengths. `{ a:
// undefined }` and `{ b: undefined }` have one key each and read the same value for it, so only
// `hasOwn` tells them apart. An array against an object, or a date against its ISO text, has no
// common form, and the fresh value is taken.
it.each([
  { known: { a: 1, b: 2 }, fresh: { a: 1 } },
  { known: { a: undefined }, fresh: { b: undefined } },
  { known: [1, 2], fresh: [1] },
  { known: { a: [1] }, fresh: { a: { 0: 1 } } },
  { known: new Date(1), fresh: "1970-01-01T00:00:00.001Z" }
])("takes $fresh in place of $known", ({ known, fresh }) => {
  // `toStrictEqual`, since `toEqual` ignores keys whose value is undefined and would let the
  // second row pass with the known object.
  expect(shareEqualParts(known, fresh)).toStrictEqual(fresh)
})
