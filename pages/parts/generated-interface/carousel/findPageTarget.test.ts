import { expect, it } from "vitest"
import { findPageTarget } from "./findPageTarget.ts"

it.each([
  { when: "several fit", snapPoints: [0, 100, 200, 300, 400], position: 0, target: 200 },
  { when: "one is wider than the view", snapPoints: [0, 900, 1000], position: 0, target: 900 },
  { when: "there is no further one", snapPoints: [0, 100], position: 100, target: undefined }
])("pages forward when $when", ({ target, ...scroll }) => {
  expect(findPageTarget({ ...scroll, width: 250 }, 1)).toBe(target)
})
