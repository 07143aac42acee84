/*
 * Walks through a real browser history to check that pages with a deleted id in their path are
 * skipped, and that later popstate listeners hear nothing of them.
 */
import { expect, it } from "vitest"
import { findHistoryStep, passByInHistory } from "./historySteps.ts"

it("passes by the pages of what was deleted, back and forward", async () => {
  const visited: string[] = []
  const hear = () => void visited.push(location.pathname)
  for (const path of ["/first", "/work/gone", "/code/shop/gone", "/last"]) {
    history.pushState(null, "", path)
  }
  passByInHistory("gone")
  addEventListener("popstate", hear)
  history.back()
  // The step back first lands on "/code/shop/gone". passBy stops that event and goes on to
  // "/first".
  await expect.poll(() => location.pathname).toBe("/first")
  expect(findHistoryStep("forward")?.url).toBe(`${location.origin}/last`)
  history.forward()
  await expect.poll(() => visited).toEqual(["/first", "/last"])

  history.pushState(null, "", "/work/gone")
  history.pushState(null, "", "/end")
  history.replaceState(null, "", "/end")
  passByInHistory("last")
  passByInHistory("first")
  removeEventListener("popstate", hear)
})
