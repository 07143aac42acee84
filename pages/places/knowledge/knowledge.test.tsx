/*
 * Checks which reads the page's loader asks for, given an address and the answer about access.
 */
import { expect, it } from "vitest"
import { aRouteContext, outcomeOf } from "../../service/routes/examples/aRouteContext.ts"
import { loadKnowledgePage } from "./loadKnowledgePage.ts"

/**
 * Kept in alphabetical order, with the node's read after them, because the test sorts what was
 * asked before it compares.
 */
const always = ["chat.enabledFeatures", "knowledgeBase.listReaderEntries"]
it.each([
  { pathname: "/chat", type: "enabled", asks: [] },
  { pathname: "/knowledge/a", type: "disabled_by_admin", asks: [] },
  {
    pathname: "/knowledge",
    type: "enabled",
    asks: [...always, 'knowledgeBase.readerNode {"path":[]}']
  },
  {
    pathname: "/knowledge/a%20b",
    type: "enabled",
    asks: [...always, 'knowledgeBase.readerNode {"path":["a b"]}']
  }
])("$pathname, $type: asks for $asks", async ({ pathname, type, asks }) => {
  const { context, asked } = aRouteContext({
    "knowledgeBase.access": () => ({ type }),
    "knowledgeBase.readerNode": () => ({}),
    "knowledgeBase.listReaderEntries": () => ({}),
    "chat.enabledFeatures": () => []
  })
  expect(await outcomeOf(() => loadKnowledgePage(context, { pathname }))).toBe("page")
  // The first read is the one about access, which the loader awaits before all others, so it is
  // cut off. The rest start together, and sorting keeps their order out of the test.
  expect(asked.slice(1).toSorted()).toEqual(asks)
})
