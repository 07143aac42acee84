/*
 * Keeps a list of files in a form field and uploads them from there. Adding and trying again both
 * leave rows IDLE and start run, which waits for the library's id and then sends the rows that are
 * idle by then. Each state that comes back passes through follow, which finds the row by its id.
 * Rows are read from the form at the moment of use, because uploads report long after the render
 * that began them. A document whose row is gone is taken back if it may have arrived, at the
 * removal or when a later state comes in.
 */
import { toast, useIsShown, type SivoFormState } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { AcceptedFileTypes } from "./acceptedFileTypes.ts"
import { partitionAcceptedFiles } from "./acceptedFileTypes.ts"
import { takeBackDocument, uploadDocument } from "./uploadDocument.ts"
import { hasFailed, isPending, mayHaveArrived, UploadState } from "./UploadState.ts"
import { useFormatBytes } from "./useFormatBytes.ts"

export interface FileRow {
  /**
   * Serves as the document's id as well, so it stays the same when the file is tried again.
   */
  readonly id: string
  readonly file: File
  readonly state: UploadState
  /** Where it has been sent. */
  readonly libraryId?: string
}

export interface FilesForm {
  readonly files: readonly FileRow[]
}

export const MAX_FILES_PARALLEL_UPLOAD = 20
/** So many names tell enough of a folder that was dropped. */
const mostNames = 20

export interface FileUploadsOptions {
  readonly form: SivoFormState<FilesForm>
  /** The library may be made at this moment. */
  readonly getOrCreateLibraryId: () => Promise<string>
  readonly acceptedFileTypes: AcceptedFileTypes | null
  readonly maxFileSizeBytes: number
}

/** Adds files to a library. What is under way goes on when the list of files is closed. */
export function useFileUploads({
  form,
  getOrCreateLibraryId,
  acceptedFileTypes,
  maxFileSizeBytes
}: FileUploadsOptions) {
  const t = useTranslations("Libraries")
  const formatBytes = useFormatBytes()
  const isShown = useIsShown()

  const getRows = (): readonly FileRow[] => form.getValues("files")
  const setRows = (rows: readonly FileRow[]): void => form.setValue("files", rows)
  const setError = (message: string): void => form.setError("files", { type: "refused", message })
  const setState = (id: string, state: UploadState, libraryId?: string): void =>
    setRows(getRows().map((row) => (row.id === id ? withState(row, state, libraryId) : row)))

  const follow = (libraryId: string, { id, file }: FileRow, state: UploadState): void => {
    if (!getRows().some((row) => row.id === id)) {
      // It was taken off the list when it was on its way already.
      if (mayHaveArrived(state)) void takeBackDocument(libraryId, id)
      return
    }
    setState(id, state, libraryId)
    // While the list is shown, the row itself tells of the failure. Otherwise a toast has to.
    if (isShown.current || !hasFailed(state)) return
    const reason = t(`libraryUpload.${state}`)
    toast.error(t("libraryUpload.failed_notice", { name: file.name, reason }))
  }

  const run = async (): Promise<void> => {
    let libraryId: string
    try {
      libraryId = await getOrCreateLibraryId()
    } catch {
      // Rows that are already on their way keep their state; just those that waited for the
      // library fail with it.
      for (const { id, state } of getRows()) {
        if (state === UploadState.IDLE) setState(id, UploadState.INTERNAL_ERROR)
      }
      setError(t("create.failed"))
      return
    }
    // Another run may have waited for the same library, and have begun with these files.
    for (const row of getRows().filter(({ state }) => state === UploadState.IDLE)) {
      // uploadDocument reports UPLOADING before it first waits, so the row is no longer IDLE when
      // this call returns, and another run passes it over.
      void uploadDocument({
        kind: "file",
        libraryId,
        id: row.id,
        file: row.file,
        onState: (state) => follow(libraryId, row, state)
      })
    }
  }

  return {
    add: (files: readonly File[]): void => {
      if (!acceptedFileTypes) return
      form.clearErrors("files")
      const { acceptedFiles, rejectedFiles } = partitionAcceptedFiles(files, acceptedFileTypes)
      // Refused files don't hold back the accepted ones, which go on below.
      if (rejectedFiles.length > 0) {
        const refusedFiles = listNames(rejectedFiles)
        setError(t("dialog.refusedFiles", { count: rejectedFiles.length, refusedFiles }))
      }
      if (acceptedFiles.length === 0) return
      // Rows that are still pending count towards the limit. With 15 pending, 5 more make 20 and
      // pass; 6 more make 21, and none of the 6 is added.
      const pending = getRows().filter(({ state }) => isPending(state)).length
      if (pending + acceptedFiles.length > MAX_FILES_PARALLEL_UPLOAD) {
        setError(t("dialog.tooManyFiles", { maxFiles: MAX_FILES_PARALLEL_UPLOAD }))
        return
      }
      // One file above the limit turns away the whole batch. A file of exactly maxFileSizeBytes
      // passes.
      if (acceptedFiles.some(({ size }) => size > maxFileSizeBytes)) {
        setError(t("dialog.fileTooBig", { maxFileSize: formatBytes(maxFileSizeBytes, 0) }))
        return
      }
      const added = acceptedFiles.map((file): FileRow => ({
        id: crypto.randomUUID(),
        file,
        state: UploadState.IDLE
      }))
      setRows([...getRows(), ...added])
      void run()
    },
    tryAgain: (id: string): void => {
      // Has to come before run, which picks up nothing but IDLE rows.
      setState(id, UploadState.IDLE)
      void run()
    },
    remove: (id: string): void => {
      // Looked up before the row is dropped, since its state and library decide whether there is
      // something to take back.
      const removed = getRows().find((row) => row.id === id)
      setRows(getRows().filter((row) => row.id !== id))
      if (removed?.libraryId !== undefined && mayHaveArrived(removed.state)) {
        void takeBackDocument(removed.libraryId, id)
      }
    }
  }
}

/**
 * Without a libraryId the row keeps the one it has, so a row that is tried again still knows where
 * it was sent.
 */
const withState = (row: FileRow, state: UploadState, libraryId?: string): FileRow => ({
  ...row,
  state,
  ...(libraryId !== undefined && { libraryId })
})

/**
 * Of 25 files, the first 20 names are listed, followed by "…".
 */
const listNames = (files: readonly File[]): string =>
  [
    ...files.slice(0, mostNames).map(({ name }) => name),
    ...(files.length > mostNames ? ["…"] : [])
  ].join(", ")
