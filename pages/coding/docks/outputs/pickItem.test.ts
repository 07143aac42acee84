/*
 * Checks where pickItem puts tabs in the dock: the list in one group, the chosen output in a group
 * beside it. The tests use real dock actions and read the layout back from the store, with only
 * the opening of an address replaced.
 */
import { expect, it } from "vitest"
import { aContribution, aDock } from "../../../panels/dock/fixtures/aDock.ts"
import { listGroups } from "../../../panels/dock/index.ts"
import { OUTPUT_PANEL_KIND, OUTPUT_PREVIEW_PANEL_KIND } from "./outputPanelKinds.ts"
import { pickItem } from "./pickItem.ts"

/**
 * The instanceId is the same each time, so it is one and the same list tab that is meant.
 */
const outputTab = (input: unknown) => ({
  kind: OUTPUT_PANEL_KIND,
  instanceId: OUTPUT_PANEL_KIND,
  title: "list",
  input
})

/** A dock with outputs. Its groups are told as the titles of their tabs, from left to right. */
function aSessionDock() {
  const { actions, store, context } = aDock()
  for (const kind of [OUTPUT_PANEL_KIND, OUTPUT_PREVIEW_PANEL_KIND]) {
    ;(context.registry as Map<string, unknown>).set(kind, aContribution(kind))
  }
  // Takes the place of the real opener: it opens a preview tab under the given title, so the
  // groups can be compared as short strings.
  const open = (title: string) =>
    actions.openTab({ kind: OUTPUT_PREVIEW_PANEL_KIND, instanceId: title, title })
  return {
    actions,
    showList: () => actions.openTab(outputTab({ previewTabId: null })),
    pick: (title: string) =>
      pickItem(
        { actions, outputTab, openUri: async () => open(title) },
        new URL(`file:///${title}`),
        false
      ),
    // Tabs in the same group are joined by a space, so "list a" would mean that both share one
    // group.
    groups: () => {
      const { root, tabs } = store.getSnapshot().state
      return listGroups(root).map(({ tabIds }) => tabIds.map((id) => tabs.get(id)!.title).join(" "))
    }
  }
}

it("puts the list beside the first output, and the next one in its place", async () => {
  const { pick, groups } = aSessionDock()
  await pick("a")
  expect(groups()).toEqual(["list", "a"])
  await pick("b")
  // Still two groups: b has taken the place of a, and did not open next to it or in a third group.
  expect(groups()).toEqual(["list", "b"])
})

it("opens an output beside the list that is there", async () => {
  const { pick, groups, showList } = aSessionDock()
  // The list is open before anything is picked, so the pick must use it and not add another one.
  showList()
  await pick("a")
  expect(groups()).toEqual(["list", "a"])
})
