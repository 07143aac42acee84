/*
 * Edits a bot's name and look together as a draft and sends only what differs from the current
 * values. The draft starts from the props at mount, and later changes to them do not overwrite it.
 * Each render works out anew whether there is something to save and whether the name is
 * acceptable. Submitting moves the step from editing to saving, then either closes the form or
 * returns to it with a failure.
 */
import { useRef, useState } from "react"
import { flushSync } from "react-dom"
import { NEW_KIVET_LIMITS } from "#shared/service/bots/kivets.ts"
import { SivoButton, SivoField, SivoInput } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  ChonkLookPicker,
  KivetAvatar,
  kivetAvatarAxesOf,
  useKivetDefaultLook,
  type KivetLook
} from "../../../bots/faces/index.ts"
import { nameProblemOf, nameProblemText, type SaveFailure } from "./names.ts"
import { SaveFailureLine } from "./SaveFailureLine.tsx"
import { lookChangeOf } from "./shownKivets.ts"
import type { KivetChange, SaveResult } from "./useSaveKivet.ts"

interface CustomiseFormProps {
  readonly botId: string
  readonly name: string
  readonly otherNames: readonly string[]
  readonly look: KivetLook
  readonly onSave: (change: KivetChange) => Promise<SaveResult>
  readonly onClose: () => void
}

type FormStep =
  | { readonly kind: "editing" | "saving" }
  | { readonly kind: "failed"; readonly failure: SaveFailure }

/** Names and dresses a bot. Nothing of it counts before it is saved. */
export function CustomiseForm({
  botId,
  name,
  otherNames,
  look,
  onSave,
  onClose
}: CustomiseFormProps) {
  const t = useTranslations("Bots.profile")
  const defaultLook = useKivetDefaultLook(botId)
  const nameField = useRef<HTMLInputElement>(null)
  const saveButton = useRef<HTMLButtonElement>(null)
  const [draft, setDraft] = useState(name)
  const [chosen, setChosen] = useState(look)
  const [step, setStep] = useState<FormStep>({ kind: "editing" })
  const isSaving = step.kind === "saving"
  const failure = step.kind === "failed" ? step.failure : null
  // Spaces at the ends do not make a new name: with the name Ada, a draft of Ada and a trailing
  // space counts as unchanged. An unchanged name is not checked either, so a change of look alone
  // can be saved.
  const hasNewName = draft.trim() !== name
  const problem = hasNewName ? nameProblemOf(draft, otherNames) : null
  // Undefined means that the look needs no saving. The default look is passed along as well as the
  // old and the chosen one.
  const lookChange = lookChangeOf(look, chosen, defaultLook)
  const canSave = !isSaving && problem === null && (hasNewName || lookChange !== undefined)
  const save = async (): Promise<void> => {
    // The form's submit event is held to the same condition as the button, so a second submit
    // during a save does nothing.
    if (!canSave) return
    setStep({ kind: "saving" })
    // A key is left out altogether when its part is unchanged, because spreading `false` or
    // undefined adds nothing.
    const result = await onSave({
      ...(hasNewName && { name: draft.trim() }),
      ...(lookChange !== undefined && { look: lookChange })
    })
    if (result.kind === "saved") {
      onClose()
      return
    }
    // The field takes the focus only once it can be written in again.
    flushSync(() => setStep({ kind: "failed", failure: result.failure }))
    // A refused name sends the user back to the field to write another. After other failures the
    // save button has the focus, ready for another try.
    const place = result.failure.kind === "name" ? nameField : saveButton
    place.current?.focus()
  }
  // The service's answer about the name goes before the local check, which had let that name pass.
  const shown = failure?.kind === "name" ? failure.problem : problem
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        void save()
      }}
      onKeyDown={({ key }) => key === "Escape" && onClose()}
    >
      <div className="flex items-center gap-3">
        <KivetAvatar botId={botId} name="" size="header" look={chosen} state="idle" />
        <SivoField
          className="min-w-0 flex-1"
          label={t("name")}
          error={shown && nameProblemText(shown, draft, otherNames, t)}
        >
          <SivoInput
            ref={nameField}
            autoFocus
            dir="auto"
            maxLength={NEW_KIVET_LIMITS.name}
            value={draft}
            readOnly={isSaving}
            onChange={({ target }) => {
              setDraft(target.value)
              // Typing clears an earlier failure, since it spoke of the draft as it was then.
              setStep({ kind: "editing" })
            }}
          />
        </SivoField>
      </div>
      <ChonkLookPicker
        botId={botId}
        name={name}
        axes={kivetAvatarAxesOf(botId)}
        look={chosen}
        isLocked={isSaving}
        onPick={setChosen}
      />
      <SaveFailureLine failure={failure} />
      <div className="flex gap-2">
        <SivoButton ref={saveButton} type="submit" isLoading={isSaving} isDisabled={!canSave}>
          {t("save")}
        </SivoButton>
        <SivoButton variant="ghost" onClick={onClose}>
          {t("cancel")}
        </SivoButton>
      </div>
    </form>
  )
}
