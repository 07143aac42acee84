/*
 * Shows a bot's name with a rename button, and turns into a small form in the same place. One
 * `step` value holds the whole state, so a draft exists only while editing or saving, and a
 * refusal only while editing. A submit checks the draft locally, then calls `onRename`; success
 * leads back to rest, and failure to editing with the draft kept.
 */
import { useRef, useState, type KeyboardEvent } from "react"
import { NEW_KIVET_LIMITS } from "#shared/service/bots/kivets.ts"
import { SivoButton, SivoField, SivoInput } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { nameProblemOf, nameProblemText, type SaveFailure } from "./names.ts"
import { SaveFailureLine } from "./SaveFailureLine.tsx"
import type { SaveResult } from "./useSaveKivet.ts"

interface NameRowProps {
  readonly name: string
  readonly otherNames: readonly string[]
  readonly isChief: boolean
  readonly onRename: (name: string) => Promise<SaveResult>
}

type NameStep =
  /** `wasOpen`: whoever has just left the field goes on at the button that opened it. */
  | { readonly kind: "resting"; readonly wasOpen: boolean }
  | {
      readonly kind: "editing"
      readonly draft: string
      /** Nobody is told of a problem in the middle of a word. */
      readonly isLeft: boolean
      readonly refusal: SaveFailure | null
    }
  | { readonly kind: "saving"; readonly draft: string }

/** What a bot is called. It can be renamed in its place. */
export function NameRow({ name, otherNames, isChief, onRename }: NameRowProps) {
  const t = useTranslations("Bots.profile")
  const field = useRef<HTMLInputElement>(null)
  const [step, setStep] = useState<NameStep>({ kind: "resting", wasOpen: false })
  if (step.kind === "resting") {
    // The draft starts from the name as it is now, so text from an earlier, abandoned edit does
    // not come back.
    const edit = (): void => setStep({ kind: "editing", draft: name, isLeft: false, refusal: null })
    return (
      <div className="flex min-w-0 flex-1 items-center gap-2">
        <bdi className="min-w-0 flex-1 truncate font-medium">{name}</bdi>
        <SivoButton variant="ghost" size="sm" autoFocus={step.wasOpen} onClick={edit}>
          {t("rename")}
        </SivoButton>
      </div>
    )
  }
  const { draft } = step
  const isSaving = step.kind === "saving"
  const refusal = isSaving ? null : step.refusal
  // Checked on each render, although the result may stay hidden until the field has been left.
  const problem = nameProblemOf(draft, otherNames, isChief)
  const rest = (): void => setStep({ kind: "resting", wasOpen: true })
  const save = async (): Promise<void> => {
    if (isSaving) return
    if (problem) {
      // Submitting counts as leaving the field: the problem is shown and nothing is sent.
      setStep({ ...step, isLeft: true })
      return
    }
    // An unchanged name, spaces at the ends aside, closes the form without a call.
    if (draft.trim() === name) {
      rest()
      return
    }
    setStep({ kind: "saving", draft })
    const result = await onRename(draft.trim())
    if (result.kind === "saved") rest()
    else {
      // Typing or another submit clears this refusal. `isLeft` is set so that a local problem
      // would show as well.
      setStep({ kind: "editing", draft, isLeft: true, refusal: result.failure })
      field.current?.focus()
    }
  }
  const leaveByKey = (event: KeyboardEvent): void => {
    // Escape drops the draft, and `rest` gives the focus to the rename button as it mounts.
    if (event.key === "Escape") rest()
  }
  // A refused name is shown at once, a local problem only after the field has been left, and
  // neither during a save. Refusals of other kinds go to the line below the form.
  const shown = refusal?.kind === "name" ? refusal.problem : !isSaving && step.isLeft && problem
  return (
    <form
      className="grid min-w-0 flex-1 gap-1"
      onSubmit={(event) => {
        event.preventDefault()
        void save()
      }}
    >
      <div className="flex items-start gap-2">
        <SivoField
          isLabelHidden
          keepsMessageLine={false}
          className="min-w-0 flex-1"
          label={t("name")}
          error={shown ? nameProblemText(shown, draft, otherNames, t) : null}
        >
          <SivoInput
            ref={field}
            autoFocus
            dir="auto"
            maxLength={NEW_KIVET_LIMITS.name}
            value={draft}
            readOnly={isSaving}
            onChange={({ target }) =>
              setStep({ kind: "editing", draft: target.value, isLeft: false, refusal: null })
            }
            onBlur={() => {
              // A blur during a save must not turn the step back into editing, which would unlock
              // the field too early.
              if (step.kind === "editing") setStep({ ...step, isLeft: true })
            }}
            onKeyDown={leaveByKey}
          />
        </SivoField>
        <SivoButton type="submit" isLoading={isSaving}>
          {t("save")}
        </SivoButton>
      </div>
      <SaveFailureLine failure={refusal} />
    </form>
  )
}
