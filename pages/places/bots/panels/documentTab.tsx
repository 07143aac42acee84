import { SivoDocumentIcon } from "../../../base/design-system/index.ts"
import { toFileNameParts, useFollowDocument } from "../../../bots/documents/index.ts"
import { usePanelActions, usePanelSnapshot } from "../../../panels/dock/index.ts"
import { BotDocumentsView } from "../documents/BotDocumentsView.tsx"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { toTabInput } from "./panelTargets.ts"
import { WidenPanelForDocument } from "./WidenPanelForDocument.tsx"

interface TabProps {
  readonly tabId: string
}

interface DocumentPanelProps extends TabProps {
  readonly path: string
}

export function DocumentPanel({ tabId, path }: DocumentPanelProps) {
  const { botId, state, openPanel } = useBotPageHost()
  const { updateTab, closeTab } = usePanelActions()
  // Its document has another name: the tab goes along, with all that was typed.
  useFollowDocument(path, (moved) => {
    const tab = toTabInput({ kind: "document", path: moved })
    if (!tab) return
    const { instanceId, title, input } = tab
    // A tab that has waited for a document of that name shows it from now on.
    if (!updateTab(tabId, { instanceId, title, input })) closeTab(tabId)
  })
  return (
    <>
      <WidenPanelForDocument tabId={tabId} />
      <BotDocumentsView
        key={path}
        botId={botId}
        change={state.documentsChange ?? null}
        openPath={path}
        onBack={() => openPanel({ kind: "place", place: "documents" })}
        onOpenDocument={(other) => openPanel({ kind: "document", path: other })}
      />
    </>
  )
}

const useTabTitle = (tabId: string): string =>
  usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.title ?? "")

export const DocumentTitle = ({ tabId }: TabProps) => <bdi>{useTabTitle(tabId)}</bdi>

/** Its tab is known by its path. */
export const DocumentTabIcon = ({ tabId }: TabProps) => (
  <BotDocumentTabIcon
    path={usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.instanceId ?? "")}
  />
)

const BotDocumentTabIcon = ({ path }: { readonly path: string }) => (
  <SivoDocumentIcon name={toFileNameParts(path).fileName} />
)
