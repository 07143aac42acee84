/*
 * Checks how a `HistoryList` merges what the browser reports with entries that it knows by address
 * alone. A short notation turns strings into reports and the list back into a string, with a star
 * at the shown page. Where an entry loads by its address, `await` comes before `follow`, which
 * then gets its place from `takeAwaited`.
 */
import { expect, it } from "vitest"
import { HistoryList, type BrowserEntries } from "./HistoryList.ts"

/** As the browser tells it: "a1 *b2" are two pages, of which the second one is shown. */
function browser(text: string): BrowserEntries {
  const words = text.split(" ")
  return {
    currentIndex: words.findIndex((word) => word.startsWith("*")),
    entries: words.map((word) => {
      // "*b2" gives the address "b" and the id 2; the star only counts for `currentIndex`.
      const [, url = "", id] = /([a-z]+)(\d+)/.exec(word) ?? []
      return { id: Number(id), url, title: url.toUpperCase() }
    })
  }
}

const shown = (list: HistoryList): string =>
  (list.value?.entries ?? [])
    .map(({ url }, index) => (index === list.value?.index ? `*${url}` : url))
    .join(" ")

const restored = (...urls: string[]) => ({
  entries: urls.map((url) => ({ url, title: url })),
  index: 1
})

it.each([
  { when: "pages follow each other", steps: ["*a1", "a1 *b2"], is: "a *b" },
  { when: "the user goes back", steps: ["*a1", "a1 *b2", "*a1 b2"], is: "*a b" },
  { when: "a link leads on from there", steps: ["*a1", "a1 *b2", "*a1 b2", "a1 *c3"], is: "a *c" },
  { when: "a page takes the place of another", steps: ["*a1", "a1 *b2", "a1 *c3"], is: "a *c" },
  { when: "the first page does", steps: ["*a1", "*b2"], is: "*b" }
])("follows the browser when $when", ({ steps, is }) => {
  const list = new HistoryList()
  for (const step of steps) list.follow(browser(step), null)
  expect(shown(list)).toBe(is)
})

it("keeps the place of entries that the browser does not know", () => {
  const list = new HistoryList()
  list.restore(restored("a", "b", "c"))
  list.await(1)
  list.follow(browser("*b1"), list.takeAwaited())
  expect(shown(list)).toBe("a *b c")
  expect([list.entryAt(-1)?.id, list.entryAt(2)]).toEqual([null, null])

  // By its address, which ended somewhere else: for the browser it comes after the page before.
  list.await(0)
  // The awaited place 0 decides here: id 2 is new and "signin" is not the address of "a", yet it
  // takes that entry's place.
  list.follow(browser("b1 *signin2"), list.takeAwaited())
  expect(shown(list)).toBe("*signin b c")
  expect(list.entryAt(1)).toMatchObject({ id: 1, url: "b" })

  // Nothing is awaited now, and id 2 is still in the report, so "d" is a step forward and cuts off
  // "b" and "c".
  list.follow(browser("b1 signin2 *d3"), list.takeAwaited())
  expect(shown(list)).toBe("signin *d")
})

it("lives on with another browser, whose names for pages are new", () => {
  const list = new HistoryList()
  for (const step of ["*a1", "a1 *b2"]) list.follow(browser(step), null)
  // The old id 1 was "a". If it stayed, the new browser's "b1" would match that entry and
  // overwrite it.
  list.forgetBrowser()
  list.follow(browser("*b1"), null)
  expect(shown(list)).toBe("a *b")
  expect(list.entryAt(-1)?.id).toBeNull()
})

it("learns titles later, and forgets the oldest pages", () => {
  const list = new HistoryList()
  for (let id = 1; id <= 60; id++) {
    // The page before has to be in the report too, or each new page would replace it. Of 60 pages
    // the first ten drop out, so the list begins with "11".
    list.follow({ currentIndex: 0, entries: [{ id, url: `${id}`, title: "" }, ...known(id)] }, null)
  }
  expect(list.value).toMatchObject({ index: 49, entries: { length: 50, 0: { url: "11" } } })
  const named = { currentIndex: 0, entries: [{ id: 60, url: "60", title: "Sixty" }] }
  expect([list.retitle(named), list.retitle(named)]).toEqual([true, false])
  expect(list.value?.entries[49]).toEqual({ url: "60", title: "Sixty" })
})

const known = (id: number) => [{ id: id - 1, url: `${id - 1}`, title: "" }]
