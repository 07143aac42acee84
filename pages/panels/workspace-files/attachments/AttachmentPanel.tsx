/*
 * Shows a file that came with a message and offers it for download. The panel's input names the
 * attachment, an effect reads its bytes up to a limit, and the resulting state picks what is
 * drawn: a preview, a read-only editor or a message. Downloading goes its own way through the same
 * source and leaves that state alone.
 */
import { use, useEffect, useMemo, useState, type ReactNode } from "react"
import {
  AttachmentPanelInputSchema,
  filesModule,
  type Attachment
} from "#shared/desktop/modules/index.ts"
import { FileCodeEditor } from "../../../base/code-editor/index.ts"
import {
  SivoButton,
  SivoLoaderCentered,
  SivoTypographySpan,
  toast
} from "../../../base/design-system/index.ts"
import { downloadBlobFile } from "../../../base/downloads/index.ts"
import { choosePreview } from "../../../parts/previews/index.ts"
import { useOskaModule, usePanelInput } from "../../dock/index.ts"
import { FileMessage } from "../file/FileMessage.tsx"
import { attachmentContentOf, type AttachmentContent } from "./attachmentContentOf.ts"
import { attachmentSource } from "./attachmentSource.ts"
import { DownloadButton } from "./DownloadButton.tsx"
import { RemoteAttachmentsContext } from "./RemoteAttachmentsContext.ts"

/** Previews stay quick with this much. */
const LIMIT_BYTES = 32 * 1024 * 1024

/** A tab with a file that came with a message. */
export function AttachmentPanel() {
  const { attachment } = usePanelInput(AttachmentPanelInputSchema)
  // Keyed by address, so another attachment starts with fresh state instead of showing the last
  // one's content.
  return <AttachmentView key={attachment.url.href} attachment={attachment} />
}

type ReadState = AttachmentContent | { readonly _tag: "Loading" | "Failed" | "TooLarge" }

function AttachmentView({ attachment }: { readonly attachment: Attachment }) {
  const { url, name } = attachment
  const { t } = useOskaModule(filesModule)
  const remote = use(RemoteAttachmentsContext)
  const source = useMemo(() => attachmentSource(url, remote), [url, remote])
  // The source sits in an object of its own because a new object, even around the same source,
  // makes the effect run again. That is how a retry works.
  const [attempt, setAttempt] = useState({ source })
  const [state, setState] = useState<ReadState>({ _tag: "Loading" })
  useEffect(() => {
    const controller = new AbortController()
    const read = async () => {
      const result = await attempt.source.read(LIMIT_BYTES, controller.signal)
      // Bytes are turned into content by the file's name; a result without bytes already is a
      // state to show.
      return "bytes" in result ? attachmentContentOf(name, result.bytes) : result
    }
    // A read that was aborted by leaving or retrying settles too late to count, so neither its
    // content nor its failure may replace the present state.
    read().then(
      (content) => controller.signal.aborted || setState(content),
      () => controller.signal.aborted || setState({ _tag: "Failed" })
    )
    return () => controller.abort()
  }, [attempt, name])

  const [isDownloading, setIsDownloading] = useState(false)
  const download = async () => {
    setIsDownloading(true)
    try {
      // This signal is never aborted, so a download goes on when the tab closes. The limit for
      // previews is not passed here.
      const blob = await source.download(new AbortController().signal)
      downloadBlobFile({ blob, filename: name })
    } catch {
      toast.error(t("attachment_download_failed", { name }))
    }
    // Reached after a failure too, since the catch ends in a toast; the button does not stay busy.
    setIsDownloading(false)
  }
  const button = <DownloadButton onDownload={() => void download()} downloading={isDownloading} />

  const { _tag: tag } = state
  if (tag === "Loading") return <SivoLoaderCentered />
  if ("text" in state) {
    const { text, encoding } = state
    const preview = choosePreview(name)
    return (
      <Shown
        note={encoding && t("file_other_encoding", { encoding: encoding.toUpperCase() })}
        button={button}
      >
        {preview?.reads === "text" && text.length <= preview.longestText ? (
          <preview.Rendered path={name} text={text} />
        ) : (
          <FileCodeEditor fileName={name} label={name} content={text} isReadOnly />
        )}
      </Shown>
    )
  }
  if ("preview" in state) {
    const { View } = state.preview
    const view = <View path={name} base64={state.base64} digest={url.href} mimeType="" />
    return <Shown button={button}>{view}</Shown>
  }
  // What is left has neither text nor a preview. Only a failed read offers another try; the
  // download button stays in all three cases.
  const trouble = tag === "TooLarge" ? "too_large" : tag === "Failed" ? "failed" : "unsupported"
  return (
    <FileMessage text={t(`attachment_${trouble}`, { name })}>
      {tag === "Failed" && (
        <SivoButton
          size="xs"
          variant="secondary"
          onClick={() => {
            // The effect does not set this itself; without it the failure would stay on screen
            // until the new read settles.
            setState({ _tag: "Loading" })
            setAttempt({ source })
          }}
        >
          {t("try_again")}
        </SivoButton>
      )}
      {button}
    </FileMessage>
  )
}

interface ShownProps {
  readonly note?: string | undefined
  readonly button: ReactNode
  readonly children: ReactNode
}

function Shown({ note, button, children }: ShownProps) {
  return (
    <div className="flex size-full min-h-0 flex-col">
      <div className="flex min-h-9 shrink-0 items-center justify-end gap-2 border-b border-default px-2">
        <SivoTypographySpan size="xs" variant="muted" className="min-w-0 truncate">
          {note}
        </SivoTypographySpan>
        {button}
      </div>
      <div className="min-h-0 flex-1">{children}</div>
    </div>
  )
}
