/*
 * Takes files from three sources, a drop on the zone, the file dialog and the dropped prop, and
 * passes them all to the same add function of the upload hook. The service's list of supported
 * types sets the accepted kinds, the size limit and the text shown. The rows are watched in the
 * form, so the list below follows whatever the hook writes there.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect, useEffectEvent, useId, useRef, useState } from "react"
import { useWatch } from "react-hook-form"
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "#shared/records/chat-files/index.ts"
import { cn, SivoButton, SivoFormField } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { readFiles } from "../../../talk/composer/index.ts"
import { getAcceptedFileTypes } from "./acceptedFileTypes.ts"
import { FileList } from "./FileList.tsx"
import { useFileUploads, type FileUploadsOptions } from "./useFileUploads.ts"
import { useFormatBytes } from "./useFormatBytes.ts"

export interface LibraryDocumentUploadZoneProps extends Pick<
  FileUploadsOptions,
  "form" | "getOrCreateLibraryId"
> {
  /** Only these, where a place takes few kinds. */
  readonly allowedFileExtensions?: readonly string[] | undefined
  /** Files that were dropped beside it, to begin with. */
  readonly dropped?: readonly File[] | undefined
}

/**
 * One shared array, because a default of [] in the parameters would be new on each render and
 * would run the effect below each time.
 */
const none: readonly File[] = []

/** Takes files that are dropped or chosen, and shows how each of them gets into the library. */
export function LibraryDocumentUploadZone({
  form,
  getOrCreateLibraryId,
  allowedFileExtensions,
  dropped = none
}: LibraryDocumentUploadZoneProps) {
  const t = useTranslations("Libraries.dialog")
  const formatBytes = useFormatBytes()
  const kindsId = useId()
  const input = useRef<HTMLInputElement>(null)
  // A dragleave event also fires when the pointer moves onto a child such as the button. The
  // highlight therefore stays while the element being entered is still inside the zone.
  const [isOver, setIsOver] = useState(false)
  const files = useWatch({ control: form.control, name: "files" })
  // With an infinite staleTime, a list once read is not fetched again just because another zone
  // mounts.
  const { data, isError, refetch } = useQuery(
    procedureUtils.library.getSupportedFiletypes.queryOptions(undefined, { staleTime: Infinity }),
    queryClient
  )
  const acceptedFileTypes = getAcceptedFileTypes(data, allowedFileExtensions)
  // Until the service has named its limit, the shared constant stands in for it.
  const maxFileSizeBytes = data?.max_file_size_bytes ?? MAX_UPLOAD_ATTACHMENT_SIZE_BYTES
  const uploads = useFileUploads({
    form,
    getOrCreateLibraryId,
    acceptedFileTypes,
    maxFileSizeBytes
  })
  // The last dropped array that was handed on. Arrays are compared by identity: the same one is
  // added once, even if the effect runs again, while a new array with the same files counts as a
  // new drop.
  const taken = useRef(none)
  // As an effect event it calls the current render's uploads without making them a dependency of
  // the effect.
  const takeDropped = useEffectEvent((files: readonly File[]) => {
    if (taken.current === files) return
    taken.current = files
    uploads.add(files)
  })
  // They wait until it is known which files can be added.
  const isReady = acceptedFileTypes !== null
  // Runs when the files or the readiness change: files dropped while the types are still loading
  // are added as soon as the types arrive.
  useEffect(() => {
    if (isReady && dropped.length > 0) takeDropped(dropped)
  }, [dropped, isReady])
  return (
    <SivoFormField form={form} name="files">
      <div
        onDragOver={(event) => {
          // Without this the browser would not allow a drop here at all. The drop effect shows
          // "none" while the accepted types are unknown.
          event.preventDefault()
          event.dataTransfer.dropEffect = acceptedFileTypes ? "copy" : "none"
          setIsOver(true)
        }}
        onDragLeave={({ currentTarget, relatedTarget }) =>
          setIsOver(currentTarget.contains(relatedTarget as Node | null))
        }
        onDrop={(event) => {
          // Keeps the browser from opening the dropped file in place of the app.
          event.preventDefault()
          setIsOver(false)
          uploads.add(readFiles(event.dataTransfer))
        }}
        className={cn(
          "rounded-card-md border border-dashed border-control px-6 py-5 text-center text-ui-sm transition-colors",
          isOver && "border-focus bg-state-brand"
        )}
      >
        <span className="flex flex-wrap items-center justify-center gap-x-1.5 gap-y-1">
          {t("drop")}
          <SivoButton
            variant="secondary"
            isDisabled={!acceptedFileTypes}
            aria-describedby={kindsId}
            onClick={() => input.current?.click()}
          >
            {t("choose")}
          </SivoButton>
        </span>
        <p id={kindsId} className="mt-2 text-ui-xs text-muted">
          {acceptedFileTypes
            ? t("kinds", {
                kinds: acceptedFileTypes.extensions.join(", "),
                maxFileSize: formatBytes(maxFileSizeBytes, 0)
              })
            : isError
              ? t("kinds_failed")
              : t("kinds_loading")}
        </p>
        {isError && !data && (
          <SivoButton variant="ghost" size="sm" onClick={() => void refetch()}>
            {t("try_again")}
          </SivoButton>
        )}
      </div>
      <input
        ref={input}
        type="file"
        hidden
        multiple
        accept={acceptedFileTypes?.inputAcceptTypes.join(",")}
        onChange={({ currentTarget }) => {
          // Copied before the value is cleared, since clearing it empties the input's own
          // selection.
          const chosen = Array.from(currentTarget.files ?? [])
          // The same file can be chosen once more.
          currentTarget.value = ""
          uploads.add(chosen)
        }}
      />
      <FileList files={files} onTryAgain={uploads.tryAgain} onRemove={uploads.remove} />
    </SivoFormField>
  )
}
