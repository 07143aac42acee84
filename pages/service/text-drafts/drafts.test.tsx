/*
 * Follows one draft that is refused once: after its viewer has left it stays known, goes out again
 * on "online", and is forgotten when taken.
 */
import { expect, it } from "vitest"
import { Drafts, type Draft } from "./Drafts.ts"

it("sends again what the service has refused, also when nobody looks at it any more", async () => {
  let isTaken = false
  let sentCount = 0
  const draft: Draft = {
    flush: async () => {
      sentCount += 1
      return isTaken
    },
    keepUnsaved() {},
    hold() {}
  }
  const drafts = new Drafts<Draft>()
  const leave = drafts.show(drafts.open("report", () => draft))
  leave()
  await expect.poll(() => sentCount).toBe(1)
  expect(drafts.get("report")).toBe(draft)
  isTaken = true
  dispatchEvent(new Event("online"))
  await expect.poll(() => drafts.get("report")).toBeUndefined()
  // The watch ended with the save, so the count stays at 2.
  dispatchEvent(new Event("online"))
  expect(sentCount).toBe(2)
})
