/*
 * Fills a page with 20 groups of 10 tabs for measuring the dock. It builds a layout tree and the
 * matching tab records, puts them in storage as one saved state, and then renders the real dock
 * with the same scope and storage key.
 */
import { createRoot } from "react-dom/client"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import type { PanelContribution } from "../dock/PanelContribution.ts"
import { PanelDockProvider } from "../dock/PanelDockProvider.tsx"
import { primaryNode, type PanelLayoutNode, type PanelSplit } from "../layout/PanelLayoutNode.ts"
import { PanelLayout } from "../view/PanelLayout.tsx"
import "../../../base/design-system/styles.css"

const GROUPS = 20
const TABS_PER_GROUP = 10
const storageKey = "bench-panels"

function join(
  nodes: readonly PanelLayoutNode[],
  direction: PanelSplit["direction"]
): PanelLayoutNode {
  // Starts from the last node and wraps the earlier ones around it, so the list must not be empty.
  // The ratio is one part of the nodes still to be placed: for five nodes 1/5, 1/4, 1/3 and 1/2
  // from the outside in, which gives each a fifth of the whole.
  return nodes.reduceRight((second, first, index) => ({
    kind: "split",
    id: `${direction} ${first.id}`,
    direction,
    ratio: 1 / (nodes.length - index),
    first,
    second
  }))
}

/** Four columns beside the page, with five groups each. */
function layout(): PanelLayoutNode {
  const groups = Array.from({ length: GROUPS }, (_, group): PanelLayoutNode => {
    const tabIds = Array.from({ length: TABS_PER_GROUP }, (_, tab) => `${group}.${tab}`)
    return { kind: "group", id: `group ${group}`, tabIds, activeTabId: tabIds[0]! }
  })
  const columns = [0, 5, 10, 15].map((start) => join(groups.slice(start, start + 5), "vertical"))
  return join([primaryNode, ...columns], "horizontal")
}

/**
 * The ids must equal those in the groups' tabIds: index 57 gives 5.7, the eighth tab of the sixth
 * group.
 */
const tabs = Array.from({ length: GROUPS * TABS_PER_GROUP }, (_, index) => {
  const id = `${Math.floor(index / TABS_PER_GROUP)}.${index % TABS_PER_GROUP}`
  return [id, { id, kind: "file", instanceId: id, title: `File ${id}` }]
})
const record = { version: 1, scopeId: "bench", root: layout(), tabs: Object.fromEntries(tabs) }
// Stored before the render below, so that the dock finds the state when it starts.
localStorage.setItem(storageKey, JSON.stringify(record))

const contributions: readonly PanelContribution[] = [
  {
    kind: "file",
    label: "File",
    icon: null,
    preferredEdge: "right",
    restoreOn: "reload",
    render: ({ instanceId }) => <p>{instanceId}</p>
  }
]

createRoot(document.getElementById("root")!).render(
  <EnglishTexts>
    <SivoProvider themeStore={{ subscribe: () => () => {}, get: () => "light", set: () => {} }}>
      <SivoKeybindingProvider>
        <PanelDockProvider contributions={contributions} scopeId="bench" storageKey={storageKey}>
          <div style={{ height: "100vh" }}>
            <PanelLayout />
          </div>
        </PanelDockProvider>
      </SivoKeybindingProvider>
    </SivoProvider>
  </EnglishTexts>
)
