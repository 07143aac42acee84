/*
 * Asks for a new name in a dialog and hands it to the owner, who does the actual renaming. The
 * typed text is local state and is trimmed before it is checked or passed on.
 */
import { useState } from "react"
import type { LibraryDocument } from "#shared/service/library.ts"
import {
  SivoButton,
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoField,
  SivoInput
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface RenameDocumentDialogProps {
  readonly document: LibraryDocument
  /**
   * Called at most once per submission, with a trimmed name that is neither empty nor the current
   * one.
   */
  readonly onRename: (name: string) => void
  readonly onClose: () => void
}

export function RenameDocumentDialog({ document, onRename, onClose }: RenameDocumentDialogProps) {
  const t = useTranslations("Libraries.document")
  // The document's name is only the starting value. If it changes while the dialog is open, the
  // typed text stays.
  const [name, setName] = useState(document.name)
  const next = name.trim()
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>{t("rename_title")}</SivoDialogTitle>
        <form
          className="grid gap-4"
          onSubmit={(event) => {
            // Keeps the browser from sending the form and loading the page anew.
            event.preventDefault()
            // A blank name leaves the dialog open.
            if (next === "") return
            // An unchanged name closes the dialog without a request. Closing doesn't wait for the
            // renaming, so a failure has to be told elsewhere.
            if (next !== document.name) onRename(next)
            onClose()
          }}
        >
          <SivoField label={t("rename_name")}>
            <SivoInput
              autoFocus
              dir="auto"
              maxLength={200}
              value={name}
              onChange={({ target }) => setName(target.value)}
            />
          </SivoField>
          <SivoDialogFooter>
            <SivoDialogClose asChild>
              <SivoButton type="button" variant="secondary">
                {t("rename_cancel")}
              </SivoButton>
            </SivoDialogClose>
            <SivoButton type="submit" isDisabled={next === ""}>
              {t("rename_save")}
            </SivoButton>
          </SivoDialogFooter>
        </form>
      </SivoDialogContent>
    </SivoDialog>
  )
}
