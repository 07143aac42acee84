import type { FormEvent } from "react"
import { useFormState, type UseFormReturn } from "react-hook-form"
import { SivoButton } from "../../../../base/design-system/index.ts"
import { useIsArmed } from "../../useIsArmed.ts"
import { PRESSED_ACTION, type FormAction } from "./FormAction.ts"

export interface FormActionsProps {
  readonly form: Pick<UseFormReturn, "control" | "setValue" | "handleSubmit">
  readonly actions: readonly FormAction[]
  /** A press that was meant for what stood there before the form does nothing. */
  readonly formId: string
  readonly onSubmit: (value: unknown) => Promise<void>
}

/** For a form with several actions: Enter in a field chooses none of them. */
export function ignore(event: FormEvent): void {
  event.preventDefault()
  event.stopPropagation()
}

/** The ways to send a form. */
export function FormActions({ form, actions, formId, onSubmit }: FormActionsProps) {
  const { isSubmitting, isDirty } = useFormState({ control: form.control })
  const isArmed = useIsArmed(formId) || isDirty
  const isOnly = actions.length === 1
  return (
    <div className="flex flex-wrap gap-2 pt-1">
      {actions.map(({ label }, index) => (
        <SivoButton
          key={label}
          type={isOnly ? "submit" : "button"}
          variant={index === 0 ? "primary" : "secondary"}
          isLoading={isSubmitting}
          onClick={(event) => {
            if (!isArmed) event.preventDefault()
            if (!isArmed || isOnly) return
            form.setValue(PRESSED_ACTION, index)
            void form.handleSubmit(onSubmit)()
          }}
        >
          {label}
        </SivoButton>
      ))}
    </div>
  )
}
