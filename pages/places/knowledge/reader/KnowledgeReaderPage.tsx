/*
 * Reads the node at a path and picks the page for it. A node with a document goes to the
 * document's page, the root to the hub, and what remains is drawn here as a folder or as a file
 * that can only be downloaded. The loader asks for the node with the same query, so its answer is
 * usually in the cache by the first render.
 */
import { useQuery } from "@tanstack/react-query"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  isReadRefused,
  RouteErrorScreen,
  SurfaceRouteNotFound
} from "../../../service/routes/index.ts"
import { KnowledgeDocumentPage } from "../document/KnowledgeDocumentPage.tsx"
import { KnowledgeHub } from "../hub/KnowledgeHub.tsx"
import { KnowledgeDetailLoading, KnowledgeLoading } from "../KnowledgePending.tsx"
import { knowledgeReaderNodeRead } from "../reads.ts"
import {
  KnowledgeDocumentStateMessage,
  KnowledgeSurfaceContent,
  KnowledgeSurfaceToolbar
} from "../surface/KnowledgeSurface.tsx"
import { FolderContents } from "./FolderContents.tsx"
import { KnowledgeFileDownloadButton } from "./KnowledgeFileDownloadMenuItem.tsx"
import { ReaderBreadcrumb } from "./ReaderBreadcrumb.tsx"

/** A document, a folder, or the page from which all of them are found. */
export function KnowledgeReaderPage({ path }: { readonly path: readonly string[] }) {
  const t = useTranslations("Knowledge.reader")
  const {
    data: node,
    error,
    isFetching,
    refetch
  } = useQuery(knowledgeReaderNodeRead(procedureUtils, path), queryClient)
  // The error is looked at only without a node, so a node already in the cache stays on screen
  // when a later read fails. A refusal is asked for first, since it is an error too and would
  // otherwise get the screen that offers a retry.
  if (!node) {
    if (isReadRefused(error)) return <SurfaceRouteNotFound />
    if (error) return <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
    // The root and the pages below it have different placeholders, and before the node arrives
    // only the path tells which is needed.
    return path.length > 0 ? <KnowledgeDetailLoading /> : <KnowledgeLoading />
  }
  // The key is the document's path, so going from one document to another mounts the page anew and
  // carries no state over. This check comes before the one for the root because a node with a
  // document is shown as that document whatever its type.
  if ("document" in node) {
    return (
      <KnowledgeDocumentPage
        key={node.document.target.path}
        document={node.document}
        isFolder={node.type === "page"}
      />
    )
  }
  if (node.type === "root") return <KnowledgeHub />
  // downloadUrl tells the two remaining kinds apart: null is a folder and lists its contents,
  // anything else is a file shown with a message and a button.
  const { title, breadcrumbs, absolutePath, downloadUrl } = node
  return (
    <>
      <KnowledgeSurfaceToolbar
        breadcrumbs={
          <ReaderBreadcrumb breadcrumbs={breadcrumbs} current={{ label: title, path }} />
        }
      />
      <KnowledgeSurfaceContent
        // Each folder begins at its top.
        key={absolutePath}
        width="compact"
        articleClassName="flex flex-col items-start gap-5"
      >
        <h1 dir="auto" className="max-w-full text-title-lg wrap-anywhere">
          {title}
        </h1>
        {downloadUrl === null ? (
          <FolderContents path={path} />
        ) : (
          <>
            <KnowledgeDocumentStateMessage>{t("no_text")}</KnowledgeDocumentStateMessage>
            <KnowledgeFileDownloadButton filePath={absolutePath} url={downloadUrl} />
          </>
        )}
      </KnowledgeSurfaceContent>
    </>
  )
}
