import { useEffect, useEffectEvent, useState, useSyncExternalStore, type ReactNode } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  keptBotDocuments,
  useOpenDocument,
  type DocumentDrops,
  type ListedDocument,
  type OpenDocument
} from "../../../bots/documents/index.ts"
import type { MarkdownEditorProps } from "../../../editors/markdown-editor/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { TabSkeleton } from "../panels/TabSkeleton.tsx"
import { LeftText } from "./LeftText.tsx"
import { ReadyDocumentView } from "./ReadyDocumentView.tsx"

export interface OpenDocumentViewProps {
  readonly botId: string
  readonly path: string
  /** As the list has it now. */
  readonly listed: ListedDocument
  /** Whether the list has such a document. */
  readonly isThere: (path: string) => boolean
  readonly drops: DocumentDrops
  /** Only then has its reader seen it. */
  readonly isVisible?: boolean | undefined
  /** Null where it stands alone. */
  readonly onBack: (() => void) | null
  readonly onOpenDocument: (path: string) => void
  readonly renderBubbleMenu?: MarkdownEditorProps["renderBubbleMenu"]
}

/** One document of a bot: read it, correct it, take it along. */
export function OpenDocumentView(props: OpenDocumentViewProps) {
  const t = useTranslations("Bots.open_document")
  const { path, listed, onBack } = props
  const document = useOpenDocument(path)
  useReadAgainOnceListed(document, listed)
  const unsaved = useUnsavedText(path)
  const [last, setLast] = useState(document)
  // Whoever was writing when it was deleted goes on in the same place.
  const isKept = document.kind === "missing" && last.kind === "ready" && unsaved !== null
  const shown = isKept ? last : document
  if (shown !== last) setLast(shown)
  switch (shown.kind) {
    case "loading":
      return <TabSkeleton shape="detail" />
    case "failed":
      return (
        <Note text={t("failed")}>
          <SivoButton variant="secondary" isLoading={shown.isRetrying} onClick={shown.reload}>
            {t("retry")}
          </SivoButton>
        </Note>
      )
    case "missing":
      if (unsaved !== null) return <LeftText path={path} text={unsaved} reload={shown.reload} />
      return (
        <Note text={t("gone")}>
          {onBack && (
            <SivoButton variant="secondary" onClick={onBack}>
              {t("back")}
            </SivoButton>
          )}
        </Note>
      )
    case "ready":
      // One that was too large can become a text: only then there is a draft.
      return <ReadyDocumentView key={`${shown.body.kind} ${path}`} {...props} document={shown} />
  }
}

/** A bot can write a document anew that it has deleted. */
function useReadAgainOnceListed(document: OpenDocument, listed: ListedDocument): void {
  const isMissing = document.kind === "missing"
  const version = listed.kind === "listed" ? listed.version : null
  const readAgain = useEffectEvent(() => document.kind === "missing" && document.reload())
  useEffect(() => {
    if (isMissing && version !== null) readAgain()
  }, [isMissing, version])
}

/** What its user has typed there, and the service doesn't have. */
function useUnsavedText(path: string): string | null {
  const texts = keptBotDocuments(useAuthenticatedSession().session)
  return useSyncExternalStore(texts.subscribe, () => texts.read(path)?.content ?? null)
}

const Note = ({ text, children }: { readonly text: string; readonly children: ReactNode }) => (
  <div role="alert" className="m-auto grid justify-items-center gap-3 p-6 text-ui-sm">
    {text}
    {children}
  </div>
)
