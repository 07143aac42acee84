/*
 * Shows the list of a bot's documents or one open document, depending on whether openPath is null.
 * The documents are read in both cases, since the open document needs the listing too: it tells
 * how its path is listed and which links lead somewhere. The drops and their notice also come from
 * here, though only the list shows the notice.
 */
import { useCallback } from "react"
import {
  findFolderPath,
  toListedDocument,
  useDocumentDrops,
  useDocuments
} from "../../../bots/documents/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { DocumentQuoteMenu } from "../../../bots/thread/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { DocumentsView, type DocumentsViewProps } from "./DocumentsView.tsx"
import { OpenDocumentView, type OpenDocumentViewProps } from "./OpenDocumentView.tsx"
import { useShowFolder } from "./openFolder.ts"

export interface BotDocumentsViewProps
  extends
    Pick<OpenDocumentViewProps, "botId" | "isVisible" | "onBack" | "onOpenDocument">,
    Pick<DocumentsViewProps, "autoFocusSearch" | "filesDrop" | "onOpenFolderChange"> {
  /** Of the bot's state. */
  readonly change: number | null
  /** Null for the list of all. */
  readonly openPath: string | null
}

/** A bot's documents: all of them, or one that is open. */
export function BotDocumentsView({
  botId,
  change,
  openPath,
  isVisible,
  onBack,
  onOpenDocument,
  ...ofList
}: BotDocumentsViewProps) {
  const documents = useDocuments(botId, useNow(), change)
  const { drops, notice } = useDocumentDrops()
  const { ownWriting, openPanel } = useBotPageHost()
  const showFolder = useShowFolder(botId)
  const listing = documents.kind === "ready" ? documents.listing : null
  const place = documents.kind === "ready" ? documents.place : null
  // Gives null as long as the documents aren't ready, so that openLinked then takes the path for a
  // document.
  const folderPathAt = useCallback(
    (path: string) => listing && place && findFolderPath(listing, place, path),
    [listing, place]
  )
  // A link may lead to a document or to a folder, so both count as there.
  const isThere = useCallback(
    (path: string) =>
      toListedDocument(listing, path).kind === "listed" || folderPathAt(path) !== null,
    [listing, folderPathAt]
  )
  // Folders have no view of their own here. A path that leads to one chooses it in the list and
  // opens the documents panel, any other goes on to onOpenDocument.
  const openLinked = (path: string): void => {
    const folderPath = folderPathAt(path)
    if (!folderPath) {
      onOpenDocument(path)
      return
    }
    showFolder(folderPath)
    openPanel({ kind: "place", place: "documents" })
  }
  if (openPath === null) {
    return (
      <DocumentsView
        botId={botId}
        documents={documents}
        drops={drops}
        notice={notice}
        openPath={null}
        onOpenDocument={onOpenDocument}
        {...ofList}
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
      isVisible={isVisible}
      onBack={onBack}
      onOpenDocument={openLinked}
      renderBubbleMenu={(menu) => (
        <DocumentQuoteMenu {...menu} path={openPath} target={ownWriting.target} />
      )}
    />
  )
}
