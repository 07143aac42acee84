import { useState } from "react"
import {
  dropEntriesOf,
  useDocumentDrops,
  type TargetFolder
} from "../../../bots/documents/index.ts"
import { BotDocumentsView, type BotDocumentsViewProps } from "../documents/BotDocumentsView.tsx"
import { useFilesDrop } from "../documents/dragging.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { PlacePage, WithChief } from "./ChiefPlace.tsx"

/** The documents of all bots. */
export const DocumentsPageView = () => (
  <WithChief>
    <DocumentsPage />
  </WithChief>
)

/** Files that are dropped beside the message go into the folder that is open. */
function DocumentsPage() {
  const { drops } = useDocumentDrops()
  const [folder, setFolder] = useState<TargetFolder | null>(null)
  const filesDrop = useFilesDrop(
    folder && (({ dataTransfer }) => void drops.drop(dropEntriesOf(dataTransfer), folder))
  )
  return (
    <PlacePage place="documents" dropProps={filesDrop.targetProps}>
      <PageDocumentsView filesDrop={filesDrop} onOpenFolderChange={setFolder} />
    </PlacePage>
  )
}

function PageDocumentsView(
  props: Required<Pick<BotDocumentsViewProps, "filesDrop" | "onOpenFolderChange">>
) {
  const { botId, state, openPanel } = useBotPageHost()
  return (
    <BotDocumentsView
      botId={botId}
      change={state.documentsChange ?? null}
      openPath={null}
      onBack={null}
      onOpenDocument={(path) => openPanel({ kind: "document", path })}
      {...props}
    />
  )
}
