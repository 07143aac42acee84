import { useMemo, type ReactNode } from "react"
import { IconDownload, SivoButton } from "../../../../base/design-system/index.ts"
import { downloadBlobFile, downloadUrlFile } from "../../../../base/downloads/index.ts"
import { useFormatFileSize, useNow, useTranslations } from "../../../../base/i18n/index.ts"
import { toFileNameParts } from "../../../../bots/documents/index.ts"
import { LatePostedPage } from "../../../../bots/posted-pages/index.ts"
import {
  previewOf,
  useDriveFile,
  useDriveImage,
  useRoomFile,
  useRoomPost,
  type LoadError
} from "../../../../bots/projects/index.ts"
import { PanelTabFrame } from "../../../../panels/dock/index.ts"
import { choosePreview } from "../../../../parts/previews/index.ts"
import { formatAgePhrase, useDatesCopy } from "../../../../parts/schedules/index.ts"
import { MessageLink } from "../../../../talk/message-parts/index.ts"
import { useRoomHost } from "../../page/RoomHost.tsx"
import { RoomLoadFailed } from "../../room/RoomLoadFailed.tsx"
import { DocSkeleton } from "../TabSkeletons.tsx"
import { MarkdownBody } from "./MarkdownBody.tsx"

/** One of the project's own files. */
export function DriveFileTab({ path }: { readonly path: string }) {
  const t = useTranslations("Bots.project_tabs")
  const { projectId } = useRoomHost()
  const { fileName } = toFileNameParts(path)
  const isPicture = previewOf({ name: fileName }) === "image"
  const text = useDriveFile(projectId, path, !isPicture)
  const picture = useDriveImage(projectId, path, isPicture)
  const loadError = text.loadError ?? picture.loadError
  if (loadError) return <FileFailed loadError={loadError} />
  if (isPicture) {
    if (picture.src === undefined) return <DocSkeleton />
    const { src } = picture
    if (src === null) return <FileNote title={t("file_gone")} />
    return (
      <FileFrame title={path} onDownload={() => downloadUrlFile({ href: src, filename: fileName })}>
        <PanelTabFrame>
          <img src={src} alt={fileName} className="mx-auto max-w-full p-6" />
        </PanelTabFrame>
      </FileFrame>
    )
  }
  const { file } = text
  if (!file) return <DocSkeleton />
  if (file.kind === "missing") return <FileNote title={t("file_gone")} />
  if (!("text" in file)) return <FileNote title={t("no_preview")} />
  return <FileText name={fileName} path={path} text={file.text} />
}

interface PostedFileTabProps {
  readonly messageId: string
  readonly uri: string
}

/** A file that a post has brought, and that lies nowhere else. */
export function PostedFileTab({ messageId, uri }: PostedFileTabProps) {
  const t = useTranslations("Bots.project_tabs")
  const formatSize = useFormatFileSize()
  const { projectId } = useRoomHost()
  const { file, loadError } = useRoomFile(projectId, messageId, uri)
  const posted = usePostedLine(messageId)
  if (loadError) return <FileFailed loadError={loadError} />
  if (!file) return <DocSkeleton />
  const { name, content, url, mimeType, size } = file
  if (content !== undefined) {
    return <FileText name={name} path={null} text={content} mimeType={mimeType} posted={posted} />
  }
  return (
    <FileNote title={size === undefined ? name : `${name} · ${formatSize(size)}`}>
      {url === undefined ? (
        t("no_preview")
      ) : (
        <MessageLink href={url} className="text-brand underline underline-offset-2">
          {t("open_link")}
        </MessageLink>
      )}
    </FileNote>
  )
}

/** Who has put it into the room, and when. Null until that is known. */
function usePostedLine(messageId: string): string | null {
  const t = useTranslations("Bots.project_tabs")
  const dates = useDatesCopy()
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { projectId, resolve } = useRoomHost()
  const { post } = useRoomPost(projectId, messageId)
  if (!post) return null
  const when = formatAgePhrase(Date.parse(post.createdAt), now, dates)
  return t("posted_by", { name: resolve(post.author).name, when })
}

function FileFailed({ loadError }: { readonly loadError: LoadError }) {
  const t = useTranslations("Bots.project_tabs")
  return <RoomLoadFailed title={t("file_failed")} loadError={loadError} />
}

interface FileNoteProps {
  readonly title: string
  readonly children?: ReactNode
}

/** Stands where a file can't be shown. */
const FileNote = ({ title, children }: FileNoteProps) => (
  <div className="flex size-full flex-col items-center justify-center gap-2 px-4 text-center text-ui-sm text-muted">
    <p className="wrap-anywhere">{title}</p>
    {children}
  </div>
)

interface FileFrameProps {
  readonly title: string
  readonly posted?: string | null
  readonly onDownload: () => void
  readonly children: ReactNode
}

/** What a file is called, and a way to keep it. */
function FileFrame({ title, posted = null, onDownload, children }: FileFrameProps) {
  const t = useTranslations("Bots.project_tabs")
  return (
    <div className="flex size-full flex-col bg-default">
      <div className="flex h-9 shrink-0 items-center gap-2 border-b border-default ps-4 pe-2 text-ui-xs text-subtle">
        <span className="min-w-0 flex-1 truncate">
          <bdi>{title}</bdi>
          {posted !== null && <bdi> · {posted}</bdi>}
        </span>
        <SivoButton variant="ghost" size="sm" icon={IconDownload} onClick={onDownload}>
          {t("download")}
        </SivoButton>
      </div>
      <div className="min-h-0 flex-1">{children}</div>
    </div>
  )
}

interface FileTextProps {
  readonly name: string
  /** Among the project's own files. */
  readonly path: string | null
  readonly text: string
  readonly mimeType?: string | undefined
  readonly posted?: string | null
}

function FileText({ posted = null, ...file }: FileTextProps) {
  const { name, path, text, mimeType } = file
  const download = (): void =>
    downloadBlobFile({
      blob: new Blob([text], { type: mimeType ?? "text/plain" }),
      filename: name
    })
  return (
    <FileFrame title={path ?? name} posted={posted} onDownload={download}>
      <ShownText {...file} />
    </FileFrame>
  )
}

function ShownText({ name, path, text, mimeType }: Omit<FileTextProps, "posted">) {
  const { projectId } = useRoomHost()
  const kind = previewOf({ name, mimeType })
  // A table is shown as one.
  const preview = kind === "text" ? choosePreview(name) : null
  if (kind === "html") {
    return <LatePostedPage path={`${projectId}/${path ?? name}`} title={name} html={text} />
  }
  if (preview?.reads === "text") return <preview.Rendered path={name} text={text} />
  return (
    <PanelTabFrame>
      {kind === "markdown" ? (
        <MarkdownBody path={path} text={text} />
      ) : (
        <TextBody name={name} text={text} />
      )}
    </PanelTabFrame>
  )
}

function TextBody({ name, text }: { readonly name: string; readonly text: string }) {
  const shown = useMemo(() => (/\.json$/i.test(name) ? readableJson(text) : text), [name, text])
  return (
    <pre dir="ltr" className="p-6 text-code wrap-anywhere whitespace-pre-wrap">
      {shown}
    </pre>
  )
}

function readableJson(text: string): string {
  try {
    return JSON.stringify(JSON.parse(text), null, 2)
  } catch {
    return text
  }
}
