/*
 * Checks which calls count as opening a web page, by varying one working call.
 */
import { expect, it } from "vitest"
import { getDesktopBrowserOpenTabTarget } from "./getDesktopBrowserOpenTabTarget.ts"

const openTab = { kind: "browser", input: { url: " https://www.a.test/b " } }
const target = { origin: "https://a.test", url: "https://www.a.test/b" }

it.each([
  { what: "a record", publicArguments: openTab, found: target },
  { what: "JSON", publicArguments: JSON.stringify(openTab), found: target },
  { what: "no address", publicArguments: { ...openTab, input: { url: "a" } }, found: null },
  { what: "a list", publicArguments: { ...openTab, input: [] }, found: null },
  { what: "another integration", publicArguments: openTab, integrationId: "other", found: null }
])("finds the page of a call with $what", ({ publicArguments, integrationId, found }) => {
  // Rows without an integrationId get the matching one, so just the last row fails on identity;
  // the others get as far as the arguments.
  const identity = { integrationId: integrationId ?? "desktop_app", functionName: "open_tab" }
  const toolCall = { name: "open_tab", publicArguments }
  expect(getDesktopBrowserOpenTabTarget(toolCall, identity)).toEqual(found)
})
