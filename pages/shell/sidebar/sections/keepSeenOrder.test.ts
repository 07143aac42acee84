import { expect, it } from "vitest"
import { keepSeenOrder } from "./keepSeenOrder.ts"

it.each([
  { when: "another order", seen: "abc", now: "cab", shown: "abc" },
  { when: "one gone", seen: "abc", now: "ca", shown: "ac" },
  { when: "new ones", seen: "bc", now: "axbcy", shown: "bcy" },
  { when: "one in the place of another", seen: "xbc", now: "anbc", shown: "nbc" },
  { when: "a new one that is awaited", seen: "bc", now: "ab!c", shown: "b!c" },
  { when: "nothing seen yet", seen: "", now: "ab", shown: "ab" }
])("shows in a list that is held, with $when: $shown", ({ seen, now, shown }) => {
  const options = { keyOf: (item: string) => item, isAwaited: (item: string) => item === "!" }
  const items = now.split("")
  const next = keepSeenOrder({ seen: seen.split(""), items, ...options })
  expect(next.join("")).toBe(shown)
  expect(keepSeenOrder({ seen: next, items, ...options })).toBe(next)
})
