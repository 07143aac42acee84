/*
 * Opens a URL and then arranges the dock so that what was opened stands to the right of the list
 * of outputs. pickItem notes which tabs exist, awaits the open, finds the new tab by comparison,
 * has planOutputPreview choose a plan from the placed tabs, and lets applyPlan carry it out. The
 * list's own tab input holds the id of the current preview, which tells the next pick what to
 * replace. Picks in one dock must not overlap, since each compares the tabs before and after an
 * await.
 */
import type { PanelActions, PanelTab, PanelTabSnapshot } from "../../../panels/dock/index.ts"
import { OPENED_TAB_KINDS, OUTPUT_PANEL_KIND } from "./outputPanelKinds.ts"
import { outputTabInputOf, type OutputTabInput } from "./outputTabInput.ts"
import { planOutputPreview, type PlacedTab, type PreviewPlan } from "./planOutputPreview.ts"

export interface OutputOpener<Result = unknown> {
  readonly actions: PanelActions
  readonly openUri: (url: URL, options: { readonly invertTarget: boolean }) => Promise<Result>
  /** What opens the list of outputs. */
  readonly outputTab: (input: OutputTabInput) => Parameters<PanelActions["openTab"]>[0]
}

/** Opens an output, and puts it beside the list in the place of the one before. */
export async function pickItem<Result>(
  opener: OutputOpener<Result>,
  url: URL,
  invertTarget: boolean
): Promise<Result> {
  const { actions } = opener
  // Has to be taken before the await. A tab that was there already does not count as opened, so
  // picking a file whose tab exists leads to the plan "keep" and moves nothing.
  const openedBefore = new Set(actions.getTabs().map(tabKey))
  const result = await opener.openUri(url, { invertTarget })
  const output = actions.getTabs().find(({ kind }) => kind === OUTPUT_PANEL_KIND)
  const previewTabId = output && outputTabInputOf(output.input)?.previewTabId
  const plan = planOutputPreview({
    opened: findOpenedTab(actions, openedBefore),
    output: placeTab(actions, output?.id),
    preview: placeTab(actions, previewTabId)
  })
  applyPlan(opener, plan, output?.id ?? null)
  return result
}

const tabKey = ({ kind, instanceId }: Pick<PanelTab, "kind" | "instanceId">): string =>
  JSON.stringify([kind, instanceId])

/** The tab that came with an output. */
export function findOpenedTab(
  actions: PanelActions,
  openedBefore: ReadonlySet<string>
): PlacedTab | null {
  const shown = actions
    .getSnapshots()
    .tabs.filter(
      (tab) => tab.visible && OPENED_TAB_KINDS.has(tab.kind) && !openedBefore.has(tabKey(tab))
    )
  // A focused newcomer wins over the others. Without one, the last in snapshot order is taken, and
  // with no newcomer at all the result is null.
  const found = shown.find(({ focused }) => focused) ?? shown.at(-1)
  const tab = found && actions.getTabs().find((tab) => tabKey(tab) === tabKey(found))
  return found && tab ? { tabId: tab.id, groupId: found.groupId } : null
}

/**
 * Null also for an id whose tab has been closed since. A stale previewTabId thus counts as no
 * preview, and the next pick splits the list's group instead of replacing a tab that is gone.
 */
function placeTab(actions: PanelActions, tabId: string | null | undefined): PlacedTab | null {
  const tab = actions.getTabs().find(({ id }) => id === tabId)
  const snapshot: PanelTabSnapshot | undefined =
    tab && actions.getSnapshots().tabs.find((snapshot) => tabKey(snapshot) === tabKey(tab))
  return tab && snapshot ? { tabId: tab.id, groupId: snapshot.groupId } : null
}

/** How much of the page list and preview need to be read, the two together. */
const SIDE_BY_SIDE = 0.55

export function applyPlan(
  { actions, outputTab }: Pick<OutputOpener, "actions" | "outputTab">,
  plan: PreviewPlan,
  outputTabId: string | null
): void {
  if (plan.type === "keep") return
  const { previewTabId } = plan
  const input: OutputTabInput = { previewTabId }
  if (plan.type === "open-output") {
    const placement = { kind: "split", edge: "left", targetNodeId: plan.previewGroupId } as const
    actions.openTab(outputTab(input), placement, { focus: false })
    actions.widenTabPane(previewTabId, "right", SIDE_BY_SIDE)
    return
  }
  if (plan.type === "split") {
    const { outputGroupId: targetNodeId } = plan
    actions.moveTab(previewTabId, { kind: "split", edge: "right", targetNodeId })
    actions.widenTabPane(previewTabId, "right", SIDE_BY_SIDE)
  } else {
    const { moveToGroupId: groupId, closeTabId } = plan
    // The move comes before the close, so the old preview still stands in the target group when
    // the new tab arrives there.
    if (groupId !== null) actions.moveTab(previewTabId, { kind: "group", groupId })
    actions.closeTab(closeTabId)
  }
  // Hands the new preview's id to the list for the next pick. The "open-output" branch has
  // returned by now, as it gave the same input to the tab it opened.
  if (outputTabId !== null) actions.updateTab(outputTabId, { input })
}
