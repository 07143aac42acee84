/*
 * Asks for one name in a dialog that stays open until onSubmit answers "created". A submit first
 * checks the name here with folderNameError, then hands it to onSubmit and waits; a refusal from
 * either becomes the problem shown at the field. Typing clears that problem. The dialog is open
 * for as long as it is mounted, so the owner has to remove it in onClose.
 */
import { useState } from "react"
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
import { folderNameError, type NameResult } from "../../../bots/documents/index.ts"

interface NameDialogProps {
  readonly title: string
  readonly action: string
  readonly initialName: string
  readonly onSubmit: (name: string) => Promise<NameResult>
  readonly onClose: () => void
}

/** Asks for the name of a document or folder, until it can be had. */
export function NameDialog({ title, action, initialName, onSubmit, onClose }: NameDialogProps) {
  const t = useTranslations("Bots.documents_view")
  const [name, setName] = useState(initialName)
  const [isSaving, setIsSaving] = useState(false)
  // Each value is also the end of a translation key, as in name_problem.empty, so a new kind of
  // refusal needs a text there. "created" is left out because it closes the dialog instead.
  const [problem, setProblem] = useState<Exclude<NameResult, "created"> | "empty" | null>(null)
  const submit = async (): Promise<void> => {
    // The check sees the name without outer blanks, so blanks alone are judged as an empty name. A
    // refusal here ends the submit before onSubmit is called.
    const wrong = folderNameError(name.trim())
    if (wrong) {
      setProblem(wrong)
      return
    }
    setIsSaving(true)
    const result = await onSubmit(name)
    setIsSaving(false)
    if (result === "created") onClose()
    else setProblem(result)
  }
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>{title}</SivoDialogTitle>
        <form
          className="grid gap-4"
          onSubmit={(event) => {
            // Without this the browser would send the form itself and load the page anew.
            event.preventDefault()
            // Enter in the field submits the form too, so a second submit is held back here while
            // the first is still waiting.
            if (!isSaving) void submit()
          }}
        >
          <SivoField label={t("name")} error={problem && t(`name_problem.${problem}`)}>
            <SivoInput
              autoFocus
              dir="auto"
              maxLength={200}
              value={name}
              onFocus={({ target }) => {
                // The ending of a file's name seldom changes.
                const dot = target.value.lastIndexOf(".")
                // For "report.md" the dot is at 6, so "report" is selected. ".env" has it at 0 and
                // "Notes" gives -1: both are selected whole.
                target.setSelectionRange(0, dot > 0 ? dot : target.value.length)
              }}
              onChange={({ target }) => {
                setName(target.value)
                setProblem(null)
              }}
            />
          </SivoField>
          <SivoDialogFooter>
            <SivoDialogClose asChild>
              <SivoButton type="button" variant="secondary">
                {t("cancel")}
              </SivoButton>
            </SivoDialogClose>
            <SivoButton type="submit" isLoading={isSaving}>
              {action}
            </SivoButton>
          </SivoDialogFooter>
        </form>
      </SivoDialogContent>
    </SivoDialog>
  )
}
