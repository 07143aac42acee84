import { useEffect, useEffectEvent } from "react"
import { SivoDocumentIcon } from "../../../base/design-system/index.ts"
import {
  findMovedDocument,
  toFileNameParts,
  useFollowDocument,
  useOpenDocument
} from "../../../bots/documents/index.ts"
import { OnceSeen, usePanelActions, usePanelSnapshot } from "../../../panels/dock/index.ts"
import { BotDocumentsView } from "../documents/BotDocumentsView.tsx"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { toTabInput } from "./panelTargets.ts"
import { WidenPanelForDocument } from "./WidenPanelForDocument.tsx"

interface TabProps {
  readonly tabId: string
}

interface DocumentPanelProps extends TabProps {
  readonly path: string
  readonly isVisible: boolean
}

export function DocumentPanel({ tabId, path, isVisible }: DocumentPanelProps) {
  const { botId, state, openPanel } = useBotPageHost()
  const { updateTab, closeTab } = usePanelActions()
  // Its document has another name: the tab goes along, with all that was typed.
  const follow = (moved: string): void => {
    const tab = toTabInput({ kind: "document", path: moved })
    if (!tab) return
    const { instanceId, title, input } = tab
    // A tab that has waited for a document of that name shows it from now on.
    if (!updateTab(tabId, { instanceId, title, input })) closeTab(tabId)
  }
  useFollowDocument(path, follow)
  return (
    <OnceSeen isSeen={isVisible}>
      <WidenPanelForDocument tabId={tabId} />
      <FollowMissing path={path} onMoved={follow} />
      <BotDocumentsView
        key={path}
        botId={botId}
        change={state.documentsChange ?? null}
        openPath={path}
        isVisible={isVisible}
        onBack={() => openPanel({ kind: "place", place: "documents" })}
        onOpenDocument={(other) => openPanel({ kind: "document", path: other })}
      />
    </OnceSeen>
  )
}

interface FollowMissingProps {
  readonly path: string
  readonly onMoved: (path: string) => void
}

/** The document may have been given another name while its user was on the page of another bot. */
function FollowMissing({ path, onMoved }: FollowMissingProps) {
  const isMissing = useOpenDocument(path).kind === "missing"
  const follow = useEffectEvent(() => {
    const moved = findMovedDocument(path)
    if (moved !== null) onMoved(moved)
  })
  useEffect(() => {
    if (isMissing) follow()
  }, [isMissing])
  return null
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
