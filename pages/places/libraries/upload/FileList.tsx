/*
 * Lists the files of an upload with their state and the actions that still make sense for each. It
 * keeps no state of its own: rows come in as props, and both buttons only report the row's id to
 * the caller.
 */
import {
  IconArrowRotateClockwise,
  IconXmark,
  SivoButton,
  SivoDocumentIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { canTryAgain, UploadState } from "./UploadState.ts"
import { UploadStateText } from "./UploadStateText.tsx"
import type { FileRow } from "./useFileUploads.ts"

export interface FileListProps {
  readonly files: readonly FileRow[]
  readonly onTryAgain: (id: string) => void
  readonly onRemove: (id: string) => void
}

export function FileList({ files, onTryAgain, onRemove }: FileListProps) {
  const t = useTranslations("Libraries.dialog")
  // Without rows there is no empty, labelled list for screen readers to announce.
  if (files.length === 0) return null
  const button = { variant: "ghost", mode: "icon-only", size: "xs" } as const
  // The state decides the buttons: rate_limited and internal_error have both, file_too_large or
  // uploading only the one for removing, and success neither.
  return (
    <ul aria-label={t("list")} className="mt-3 max-h-100 overflow-y-auto">
      {files.map(({ id, file: { name }, state }) => (
        <li key={id} className="flex min-h-8 items-center gap-2 text-ui-sm">
          <SivoDocumentIcon name={name} />
          <span dir="auto" title={name} className="min-w-20 flex-1 truncate">
            {name}
          </span>
          <UploadStateText state={state} />
          {canTryAgain(state) && (
            <SivoButton
              {...button}
              icon={IconArrowRotateClockwise}
              aria-label={t("try_again")}
              onClick={() => onTryAgain(id)}
            />
          )}
          {state !== UploadState.SUCCESS && (
            <SivoButton
              {...button}
              icon={IconXmark}
              aria-label={t("remove", { name })}
              onClick={() => onRemove(id)}
            />
          )}
        </li>
      ))}
    </ul>
  )
}
