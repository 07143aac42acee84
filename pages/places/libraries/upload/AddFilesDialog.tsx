/*
 * Wraps the upload zone in a dialog for a library that already exists, so the zone gets its id at
 * once instead of creating one. The rows live in the caller's form; closing takes the finished
 * ones out, clears the field's errors and then tells the caller.
 */
import {
  SivoButton,
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogFooter,
  SivoDialogTitle,
  type SivoFormState
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { LibraryDocumentUploadZone } from "./LibraryDocumentUploadZone.tsx"
import { UploadState } from "./UploadState.ts"
import type { FilesForm } from "./useFileUploads.ts"

export interface AddFilesDialogProps {
  readonly form: SivoFormState<FilesForm>
  readonly libraryId: string
  /** What was dropped on the page below. */
  readonly dropped: readonly File[]
  readonly onClose: () => void
}

/** Adds files to a library that is there. */
export function AddFilesDialog({ form, libraryId, dropped, onClose }: AddFilesDialogProps) {
  const t = useTranslations("Libraries.dialog")
  const close = (): void => {
    // The library's own list has what is done.
    const rows = form.getValues("files").filter(({ state }) => state !== UploadState.SUCCESS)
    // Of three rows in the states success, uploading and file_empty, the last two stay in the
    // form.
    form.setValue("files", rows)
    form.clearErrors("files")
    onClose()
  }
  // It is open for as long as it is rendered, so the caller has to stop rendering it in onClose.
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || close()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>{t("files_title")}</SivoDialogTitle>
        <LibraryDocumentUploadZone
          form={form}
          getOrCreateLibraryId={() => Promise.resolve(libraryId)}
          dropped={dropped}
        />
        <SivoDialogFooter>
          <SivoDialogClose asChild>
            <SivoButton variant="secondary">{t("done")}</SivoButton>
          </SivoDialogClose>
        </SivoDialogFooter>
      </SivoDialogContent>
    </SivoDialog>
  )
}
