/*
 * Loads one document into a side sheet and keeps asking for it while its text is still being read.
 * The sheet itself decides between loading, failure and content. The content then offers the links
 * that the document has and shows its picture, its rendered text or its plain text, depending on
 * state and type.
 */
import { useQuery } from "@tanstack/react-query"
import { Suspense, type ReactNode } from "react"
import type { LibraryDocumentContent } from "#shared/service/library.ts"
import {
  IconChatBubble,
  IconDownload,
  IconExternalLink,
  LoadFailure,
  SivoButton,
  SivoLoaderCentered,
  SivoSheet,
  SivoSheetContent,
  SivoSheetTitle
} from "../../../base/design-system/index.ts"
import { downloadUrlFile } from "../../../base/downloads/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { choosePreview } from "../../../parts/previews/index.ts"
import { AppButtonLink } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isReadRefused } from "../../../service/routes/index.ts"
import { useStartChatWithDocumentHref } from "./useStartChatWithDocumentHref.ts"

/**
 * The sheet has no open state of its own: it is open as long as it is mounted, and the owner must
 * unmount it on onClose.
 */
export interface DocumentSheetProps {
  readonly libraryId: string
  readonly documentId: string
  readonly onClose: () => void
}

/** One document: what answers read of it, and the ways to the document itself. */
export function DocumentSheet({ libraryId, documentId, onClose }: DocumentSheetProps) {
  const t = useTranslations("Libraries.document")
  // Asks again every 1500 ms while the last answer says "reading". Any other state, or no data
  // yet, stops the interval.
  const { data, error, refetch } = useQuery(
    procedureUtils.library.document.queryOptions(
      { libraryId, documentId },
      { refetchInterval: ({ state }) => (state.data?.state === "reading" ? 1500 : false) }
    ),
    queryClient
  )
  // Data comes first, so a failed repeat leaves the document in view instead of replacing it with
  // an error. A refused read offers no retry, unlike other failures.
  const draw = (): ReactNode => {
    if (data) return <DocumentContent document={data} />
    if (!error) return <SivoLoaderCentered />
    if (isReadRefused(error)) return <p role="alert">{t("gone")}</p>
    return <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
  }
  return (
    <SivoSheet open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoSheetContent aria-describedby={undefined} resizable>
        <SivoSheetTitle dir="auto" className="wrap-anywhere">
          {data?.name ?? t("open")}
        </SivoSheetTitle>
        {draw()}
      </SivoSheetContent>
    </SivoSheet>
  )
}

/**
 * Each way out depends on its own value: a null chat address, source or file leaves its button
 * away, so a document may show none of them.
 */
function DocumentContent({ document }: { readonly document: LibraryDocumentContent }) {
  const t = useTranslations("Libraries.document")
  const { id, library_id: libraryId, name, source_url: sourceUrl, file_url: fileUrl } = document
  const chatHref = useStartChatWithDocumentHref({ libraryId, documentId: id })
  return (
    <>
      <div className="flex flex-wrap gap-2">
        {chatHref !== null && (
          <AppButtonLink variant="secondary" icon={IconChatBubble} href={chatHref}>
            {t("ask")}
          </AppButtonLink>
        )}
        {sourceUrl !== null && (
          <SivoButton
            variant="secondary"
            icon={IconExternalLink}
            href={sourceUrl}
            target="_blank"
            rel="noopener noreferrer"
          >
            {t("open_page")}
          </SivoButton>
        )}
        {fileUrl !== null && (
          <SivoButton
            variant="secondary"
            icon={IconDownload}
            onClick={() => downloadUrlFile({ href: fileUrl, filename: name })}
          >
            {t("download")}
          </SivoButton>
        )}
      </div>
      <DocumentText document={document} />
    </>
  )
}

/**
 * The order of the checks matters: state is settled before type, and type before text. A picture
 * with a file is therefore shown as such even if it also has text, and one without a file falls
 * through to its text.
 */
function DocumentText({ document }: { readonly document: LibraryDocumentContent }) {
  const t = useTranslations("Libraries.document")
  const { name, state, text, failure_reason, source_url, is_text_cut, mime_type, file_url } =
    document
  if (state === "reading") return <p className="text-muted">{t("reading")}</p>
  // The reason given by the service wins over the general message.
  if (state === "failed") return <p className="text-muted">{failure_reason ?? t("no_text")}</p>
  if (mime_type.startsWith("image/") && file_url !== null) {
    return <img src={file_url} alt={name} className="max-w-full rounded-card-md" />
  }
  // Catches both null and an empty text.
  if (!text) return <p className="text-muted">{t("no_text")}</p>
  // Text of a web page is treated as Markdown whatever the page is called, since its name needn't
  // have a fitting ending.
  const path = source_url === null ? name : "page.md"
  // Only Markdown and CSV names look for a preview. "notes.MD" does, as case is ignored, while
  // "report.pdf" gets null and its text is shown plainly. A preview that doesn't read text also
  // ends in the plain paragraph.
  const preview = /\.(?:md|csv)$/i.test(path) ? choosePreview(path) : null
  return (
    <>
      {is_text_cut && <p className="text-muted">{t("cut")}</p>}
      {preview?.reads === "text" ? (
        <div className="-mx-5 min-h-0 flex-1">
          <Suspense fallback={<SivoLoaderCentered />}>
            <preview.Rendered path={path} text={text} />
          </Suspense>
        </div>
      ) : (
        <p dir="auto" className="text-read-sm wrap-anywhere whitespace-pre-wrap">
          {text}
        </p>
      )}
    </>
  )
}
