import { expect, it } from "vitest"
import type { FindBarEvent } from "#shared/desktop/find-bar/rpc.ts"
import { FindBar } from "./FindBar.ts"
import type { SearchedView } from "./searchedView.ts"

function aView() {
  const did: string[] = []
  const view: SearchedView = {
    findInPage: ({ text, isBackwards }) => did.push(`${isBackwards ? "back" : "on"} to ${text}`),
    stopFindInPage: () => did.push("stop"),
    focusPage: () => did.push("focus"),
    readers: new Set()
  }
  return { view, did }
}

it("searches the view that it was opened for last, and leaves the other", () => {
  const page = aView()
  const findBar = new FindBar(page.view)
  const events: FindBarEvent[] = []
  findBar.subscribe((event) => events.push(event))
  const [first, second] = [aView(), aView()]
  findBar.show(first.view)
  findBar.find("tide", false)
  findBar.show(second.view)
  findBar.find("tide", true)
  const found = { activeMatchOrdinal: 1, matches: 3 }
  for (const { view } of [first, second]) for (const read of view.readers) read(found)
  findBar.hide()
  findBar.find("tide", false)
  expect([first.did, second.did]).toEqual([
    ["on to tide", "stop"],
    ["back to tide", "stop", "focus"]
  ])
  expect(events).toEqual([
    { _tag: "Shown" },
    { _tag: "Shown" },
    { _tag: "Found", ...found },
    { _tag: "Hidden" }
  ])
})

it("searches the view where its keys were pressed, and the page itself otherwise", () => {
  const [page, view] = [aView(), aView()]
  const findBar = new FindBar(page.view)
  const openAndFind = (text: string): void => {
    findBar.open()
    findBar.find(text, false)
    findBar.hide()
  }
  findBar.call(view.view)
  openAndFind("tide")
  openAndFind("rind")
  expect([view.did, page.did]).toEqual([
    ["on to tide", "stop", "focus"],
    ["on to rind", "stop", "focus"]
  ])
})
