import { useId, useRef, useState, type FocusEvent, type FormEvent, type ReactNode } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { IconXmark } from "../icons/IconXmark.ts"
import { IconCheck } from "../icons/marks.tsx"
import { SivoInput } from "../input/SivoInput.tsx"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

export interface EditableListRowProps {
  /** As it is saved; empty for a text that is to be added. */
  readonly item: string
  /** Names the field. */
  readonly label: string
  /** The list saves something. */
  readonly isBusy: boolean
  readonly accepts: (text: string) => boolean
  /** Stands below a text that is not accepted. */
  readonly refusal: string | undefined
  readonly onCommit: (text: string, onDone: () => void, onFailed: () => void) => void
  /** The row at rest, with what opens the field. */
  readonly children: (
    buttonProps: Readonly<{ onClick: () => void; autoFocus: boolean }>
  ) => ReactNode
}

/** A text, or while somebody changes it a small form. */
export function EditableListRow({
  item,
  label,
  isBusy,
  accepts,
  refusal,
  onCommit,
  children
}: EditableListRowProps) {
  const t = useUiTranslations("Ui.components.editableTextList")
  const [draft, setDraft] = useState<string | null>(null)
  const [hadFocus, setHadFocus] = useState(false)
  const committedDraftRef = useRef<string | null>(null)
  const refusalId = useId()
  const formRef = useRef<HTMLFormElement>(null)
  const inputRef = useRef<HTMLInputElement>(null)

  if (draft === null) return children({ onClick: () => setDraft(item), autoFocus: hadFocus })

  const trimmed = draft.trim()
  const isRefused = trimmed !== "" && !accepts(trimmed)
  const canSubmit = trimmed !== "" && !isRefused

  const finishEditing = () => {
    // Somebody may be at work elsewhere by the time that a save ends.
    setHadFocus(formRef.current?.contains(document.activeElement) ?? false)
    setDraft(null)
  }
  const commit = () => {
    // While another row is saved the list takes nothing, and would never answer.
    if (isBusy || trimmed === committedDraftRef.current) return
    committedDraftRef.current = trimmed
    const forget = () => {
      committedDraftRef.current = null
    }
    onCommit(
      trimmed,
      () => {
        forget()
        // What was typed during the save is not saved yet.
        if (inputRef.current?.value.trim() === trimmed) finishEditing()
      },
      forget
    )
  }
  const submit = (event: FormEvent) => {
    event.preventDefault()
    if (!canSubmit) return
    if (trimmed === item) finishEditing()
    else commit()
  }
  const leave = ({ relatedTarget }: FocusEvent) => {
    if (formRef.current?.contains(relatedTarget) || isBusy) return
    if (trimmed !== item && canSubmit) commit()
    else finishEditing()
  }
  return (
    <form
      ref={formRef}
      onSubmit={submit}
      onBlur={leave}
      onKeyDown={(event) => {
        if (event.key !== "Escape" || event.nativeEvent.isComposing) return
        // Else the dialog around the list would close.
        event.stopPropagation()
        event.preventDefault()
        finishEditing()
      }}
    >
      <div className="flex items-center gap-1">
        <SivoInput
          ref={inputRef}
          autoFocus
          dir="auto"
          aria-label={label}
          aria-invalid={isRefused || undefined}
          aria-describedby={isRefused && refusal ? refusalId : undefined}
          value={draft}
          onChange={(event) => setDraft(event.target.value)}
        />
        <SivoButton
          type="submit"
          variant="ghost"
          mode="icon-only"
          icon={IconCheck}
          aria-label={t("save")}
          isDisabled={!canSubmit}
          isLoading={isBusy}
        />
        <SivoButton
          type="button"
          variant="ghost"
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("cancel")}
          onClick={finishEditing}
        />
      </div>
      {isRefused && refusal && (
        <p id={refusalId} className="pt-1 text-ui-xs text-danger">
          {refusal}
        </p>
      )}
    </form>
  )
}
