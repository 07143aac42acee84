import { expect, it } from "vitest"
import { findBarKey } from "./findBarKey.ts"

const aKey = (key: string, held: object = {}) => ({
  key,
  metaKey: false,
  ctrlKey: false,
  altKey: false,
  shiftKey: false,
  ...held
})

it.each([
  { key: aKey("G", { ctrlKey: true, shiftKey: true }), isMac: false, means: "previous" },
  { key: aKey("g", { ctrlKey: true }), isMac: true, means: null },
  { key: aKey("g", { metaKey: true }), isMac: true, means: "next" },
  { key: aKey("F3"), isMac: false, means: "next" },
  { key: aKey("F3", { ctrlKey: true }), isMac: false, means: null },
  { key: aKey("Escape"), isMac: false, means: "close" }
])("a key in the find bar means $means (%#)", ({ key, isMac, means }) => {
  expect(findBarKey(key, isMac)).toBe(means)
})
