/*
 * Picks a view for a document by the kind of its body. Texts go straight to their view, while
 * PDFs, images and other files go through FileView, which looks for a preview by path and offers a
 * download if there is none. Markdown has two views: one that shows the text while a bot is still
 * adding to it, and the editor afterwards. Links and pictures in it are resolved against the path
 * of the document.
 */
import { useCallback, useMemo, useState, type ReactNode } from "react"
import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { base64ToBytes } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { pathBeside, toEditableSource, toFileNameParts } from "../../../bots/documents/index.ts"
import { LatePostedPage } from "../../../bots/posted-pages/index.ts"
import { botLinkOfHref } from "../../../bots/thread/index.ts"
import {
  LateMarkdownEditor,
  type MarkdownEditorProps
} from "../../../editors/markdown-editor/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import { showHeading } from "../../../parts/markdown/index.ts"
import { choosePreview } from "../../../parts/previews/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { DocumentPicture } from "./DocumentPicture.tsx"
import { DownloadButton } from "./DownloadButton.tsx"
import { GrowingDocument } from "./GrowingDocument.tsx"
import { PluginView } from "./PluginView.tsx"
import { PressedMessageLink } from "./PressedMessageLink.tsx"

interface DocumentBodyProps {
  /**
   * Gives the file name, the choice of a preview for files, and the place from which links in
   * markdown are resolved.
   */
  readonly path: string
  readonly body: BotDocumentBody
  /**
   * Reaches only previews that read bytes, as their digest. The other kinds take no notice of it.
   */
  readonly version: string
  /** A bot adds to it at this moment. */
  readonly isBeingWritten: boolean
  /** Whether a bot has such a document. */
  readonly isThere: (path: string) => boolean
  readonly onOpenDocument: (path: string) => void
  /** A plugin has done what it was opened for. */
  readonly onClose: () => void
  /** Of the markdown editor, which also shows what can only be read. */
  readonly editing: Pick<
    MarkdownEditorProps,
    | "content"
    | "comparedContent"
    | "isReadOnly"
    | "onMarkdownChange"
    | "onSave"
    | "renderBubbleMenu"
  >
}

/** What is in a document, as its kind wants it. */
export function DocumentBody(props: DocumentBodyProps) {
  const { path, body, version } = props
  const t = useTranslations("Bots.open_document")
  const { fileName } = toFileNameParts(path)
  switch (body.kind) {
    case "markdown":
      return <MarkdownBody {...props} />
    case "html":
      return <LatePostedPage path={path} title={fileName} html={body.text} />
    // The kind decides here, not the path: the fixed name asks for the preview of tables even if
    // the document's own name ends otherwise. Without a preview that reads text, nothing is shown.
    case "csv": {
      const preview = choosePreview("table.csv")
      return preview?.reads === "text" && <preview.Rendered path={path} text={body.text} />
    }
    case "text":
      return (
        <PanelTabFrame>
          <pre dir="auto" className="p-6 text-code wrap-anywhere whitespace-pre-wrap">
            {body.text}
          </pre>
        </PanelTabFrame>
      )
    case "too_large":
      return <Note>{t("too_large")}</Note>
    // The body of a PDF gets its type here, while images and files bring theirs along.
    case "pdf":
      return (
        <FileView path={path} body={{ ...body, mimeType: "application/pdf" }} version={version} />
      )
    case "image":
    case "file":
      return <FileView path={path} body={body} version={version} />
    case "plugin_view":
      return <PluginView path={path} view={body} onClose={props.onClose} />
  }
}

interface FileViewProps {
  readonly path: string
  readonly body: { readonly base64: string; readonly mimeType: string }
  readonly version: string
}

function FileView({ path, body: { base64, mimeType }, version }: FileViewProps) {
  const t = useTranslations("Bots.open_document")
  const preview = choosePreview(path)
  // A drawing comes as bytes, and its preview wants a text.
  const text = useMemo(
    () => (preview?.reads === "text" ? new TextDecoder().decode(base64ToBytes(base64)) : ""),
    [preview, base64]
  )
  if (preview?.reads === "text") return <preview.Rendered path={path} text={text} />
  if (preview?.reads === "bytes") {
    return <preview.View path={path} base64={base64} digest={version} mimeType={mimeType} />
  }
  // No preview fits, so the file can only be saved.
  return (
    <div className="m-auto grid justify-items-center">
      <Note>{t("no_preview")}</Note>
      <DownloadButton
        content={{ kind: "base64", base64 }}
        // With a type of its own it could open as a page of ours.
        mimeType="application/octet-stream"
        fileName={toFileNameParts(path).fileName}
      />
    </div>
  )
}

const Note = ({ children }: { readonly children: ReactNode }) => (
  <p className="m-auto max-w-measure p-6 text-center text-ui-sm text-muted">{children}</p>
)

function MarkdownBody({
  path,
  isBeingWritten,
  isThere,
  onOpenDocument,
  editing
}: Omit<DocumentBodyProps, "body" | "version" | "onClose">) {
  // The editor gets this as its label, without the folders.
  const { fileName } = toFileNameParts(path)
  // The same link can be pressed again.
  const [pressed, setPressed] = useState<{ readonly href: string; readonly count: number }>()
  // Takes links that botLinkOfHref knows, which lead to a place in the app.
  const { push } = useAppNavigationActions()
  // Null if nothing lies there. Links, pictures and the growing text share this, so an address
  // means the same in each of them.
  const toPath = useCallback(
    (address: string) => pathBeside(path, address, isThere),
    [path, isThere]
  )
  // The order matters: a heading of this document comes first, then a place in the app, then a
  // document beside this one. What is left goes to PressedMessageLink. Its count makes a new key:
  // pressing one address twice gives 1 and then 2, so the component is mounted anew and the second
  // press isn't lost.
  const openLink = useSivoStableCallback((href: string, link: Element): void => {
    const beside = toPath(href)
    if (href.startsWith("#")) showHeading(link.closest(".markdown"), href)
    else if (botLinkOfHref(href)) push(href)
    else if (beside !== null) onOpenDocument(beside)
    else setPressed((last) => ({ href, count: (last?.count ?? 0) + 1 }))
  })
  // Stays the same function until path or isThere changes, so the editor isn't given a new one at
  // each render.
  const renderPicture = useMemo(
    (): MarkdownEditorProps["renderPicture"] =>
      ({ src, alt }) => <DocumentPicture path={toPath(src)} src={src} alt={alt} />,
    [toPath]
  )
  // The two views are different components, so React unmounts one and mounts the other when a bot
  // starts or stops writing. The growing one gets only the text and the links: nothing can be
  // edited or saved through it.
  return (
    <>
      {isBeingWritten ? (
        <GrowingDocument
          toPath={toPath}
          text={toEditableSource(editing.content)}
          onOpenLink={openLink}
        />
      ) : (
        <LateMarkdownEditor
          label={fileName}
          {...editing}
          onOpenLink={openLink}
          renderPicture={renderPicture}
        />
      )}
      {pressed && <PressedMessageLink key={pressed.count} href={pressed.href} />}
    </>
  )
}
