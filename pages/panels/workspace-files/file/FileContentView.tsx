/*
 * Follows one file through a subscription and decides what stands in its place: a text view, a
 * view of its bytes, a loader, or a message with what can be done. The viewer chosen from the path
 * settles whether text or bytes are asked for. A draft counts as something to show for text files,
 * so unsaved edits stay reachable when the file is gone or can't be read. Failures are told as
 * preview outcomes from here, while successes are told by the view that opened.
 */
import { useEffect, useState, type ReactNode } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import type { FileContent, ScrollPosition } from "#shared/desktop/modules/index.ts"
import type { RevealRequest } from "../../../base/code-editor/index.ts"
import { SivoButton, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useFormatFileSize } from "../../../base/i18n/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { usePreviewOutcome } from "../../../parts/previews/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import { draftKeyOf } from "../drafts/draftKeyOf.ts"
import type { FileDrafts } from "../drafts/FileDrafts.ts"
import { useFileDraft } from "../drafts/useFileDraft.ts"
import type { FilesRuntime } from "../FilesRuntime.ts"
import type { FileView, TabFile } from "../tabs/fileTabs.ts"
import { chooseFileViewer } from "../viewers/chooseFileViewer.ts"
import { FileMessage } from "./FileMessage.tsx"
import { TextFileView } from "./TextFileView.tsx"

export interface FileContentViewProps {
  readonly rpc: FilesRuntime
  readonly t: ModuleTranslator
  readonly drafts: FileDrafts
  readonly file: TabFile
  /** What the file was opened for. */
  readonly selection: RevealRequest | undefined
  /**
   * Also part of isCurrent below: an editor that is not seen does not make others wait for it.
   */
  readonly isSeen: boolean
  /** The line over the file, with what else belongs there. */
  readonly toolbar: (more?: ReactNode) => ReactNode
  readonly onFirstEdit: () => void
  readonly onScrollChange: (position: ScrollPosition) => void
  readonly onViewChange: (view: FileView) => void
  readonly openOutside: () => void
}

/** One file of the workspace, as it is now. Another file has another view. */
export function FileContentView(props: FileContentViewProps) {
  const { rpc, t, drafts, file, isSeen, toolbar, openOutside } = props
  const { workspaceKey, path } = file
  const viewer = chooseFileViewer(path)
  const follow = () => rpc.subscription("File", { workspaceKey, path, as: viewer.reads })
  // The subscription is made once per mount, so a changed path would go on showing the old file.
  // Only the retry button replaces it.
  const [store, setStore] = useState(follow)
  const snapshot = useSnapshotWhile(store, isSeen)
  const draft = useFileDraft(drafts, draftKeyOf(file))

  // Null both while loading and after a failure; the status tells the two apart.
  const content = snapshot.status === "ready" ? snapshot.value : null
  const text = content && "text" in content ? content : null
  const bytes = content && "base64" in content ? content : null
  // A draft is shown whatever has become of its file.
  const isShown = viewer.reads === "bytes" ? bytes : (text ?? draft)
  const errorType = snapshot.status === "loading" || isShown ? null : errorTypeOf(content)
  const tellOutcome = usePreviewOutcome()
  // Depends on the error's name, so further snapshots with the same trouble are not told again.
  useEffect(() => {
    if (errorType !== null) tellOutcome({ status: "error", errorType })
  }, [errorType, tellOutcome])

  // A draft alone has to wait until loading is over. Without a file its base matches nothing, so
  // TextFileView would show a conflict that ends as soon as the file arrives.
  if (viewer.reads === "text" && (text || (draft && snapshot.status !== "loading"))) {
    const isCurrent = isSeen && !(snapshot.status === "ready" && snapshot.stale)
    return (
      <TextFileView
        {...props}
        viewer={viewer}
        content={text}
        isCurrent={isCurrent}
        onOutcome={tellOutcome}
      />
    )
  }
  // Content that came but can't be shown gets a message and, where possible, a way to open it
  // elsewhere. Trying again is offered only when no content came at all.
  return (
    <div className="flex size-full min-h-0 flex-col">
      {toolbar()}
      <div className="min-h-0 flex-1">
        {bytes && viewer.reads === "bytes" ? (
          <viewer.View
            path={path}
            {...bytes}
            openOutside={openOutside}
            onOpened={() => tellOutcome({ status: "success" })}
            onFailed={() => tellOutcome({ status: "error", errorType: "damaged" })}
          />
        ) : snapshot.status === "loading" ? (
          <SivoLoaderCentered />
        ) : (
          <FileMessage text={<FileTrouble t={t} path={path} content={content} />}>
            {content === null && (
              <SivoButton size="xs" variant="secondary" onClick={() => setStore(follow())}>
                {t("try_again")}
              </SivoButton>
            )}
            {content && canOpenOutside(content) && (
              <SivoButton size="xs" variant="secondary" onClick={openOutside}>
                {t("file_open_default")}
              </SivoButton>
            )}
          </FileMessage>
        )}
      </div>
    </div>
  )
}

interface FileTroubleProps {
  readonly t: ModuleTranslator
  readonly path: string
  readonly content: FileContent | null
}

/**
 * The order of the checks matters: each one narrows the content, until only the kinds with a size
 * are left for the last message.
 */
function FileTrouble({ t, path, content }: FileTroubleProps) {
  const formatSize = useFormatFileSize()
  const name = nameOfPath(path)
  if (!content) return t("file_failed", { name })
  const { _tag: tag } = content
  if (tag === "Missing") return t("file_missing", { name })
  if ("what" in content) return t(`file_is_${content.what}`, { name })
  if (!("size" in content)) return t("file_unsupported", { name })
  return t("file_too_large", { name, size: formatSize(content.size) })
}

/** Such as "too_large". */
function errorTypeOf(content: FileContent | null): string {
  if (!content) return "failed"
  const { _tag: tag } = content
  // Puts an underscore before each capital that does not begin the word: "NoFile" becomes
  // "No_File", then "no_file". "Missing" only turns to lower case.
  return tag.replace(/\B[A-Z]/g, "_$&").toLowerCase()
}

/**
 * In these two cases there is no file that another program could open.
 */
const canOpenOutside = ({ _tag: tag }: FileContent): boolean =>
  tag !== "Missing" && tag !== "NoFile"
