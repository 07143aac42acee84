import { useCallback } from "react"
import { toListedDocument, useDocumentDrops, useDocuments } from "../../../bots/documents/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { DocumentQuoteMenu } from "../../../bots/thread/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { DocumentsView } from "./DocumentsView.tsx"
import { OpenDocumentView, type OpenDocumentViewProps } from "./OpenDocumentView.tsx"

export interface BotDocumentsViewProps extends Pick<
  OpenDocumentViewProps,
  "botId" | "onBack" | "onOpenDocument"
> {
  /** Of the bot's state. */
  readonly change: number | null
  /** Null for the list of all. */
  readonly openPath: string | null
  readonly autoFocusSearch?: boolean
}

/** A bot's documents: all of them, or one that is open. */
export function BotDocumentsView({
  botId,
  change,
  openPath,
  onBack,
  onOpenDocument,
  autoFocusSearch = false
}: BotDocumentsViewProps) {
  const documents = useDocuments(botId, useNow(), change)
  const { drops, notice } = useDocumentDrops()
  const { ownWriting } = useBotPageHost()
  const listing = documents.kind === "ready" ? documents.listing : null
  const isThere = useCallback(
    (path: string) => toListedDocument(listing, path).kind === "listed",
    [listing]
  )
  if (openPath === null) {
    return (
      <DocumentsView
        botId={botId}
        documents={documents}
        drops={drops}
        notice={notice}
        openPath={null}
        onOpenDocument={onOpenDocument}
        autoFocusSearch={autoFocusSearch}
      />
    )
  }
  return (
    <OpenDocumentView
      botId={botId}
      path={openPath}
      listed={toListedDocument(listing, openPath)}
      isThere={isThere}
      drops={drops}
      onBack={onBack}
      onOpenDocument={onOpenDocument}
      renderBubbleMenu={(menu) => (
        <DocumentQuoteMenu {...menu} path={openPath} target={ownWriting.target} />
      )}
    />
  )
}
