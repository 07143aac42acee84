/*
 * Joins a labelled input to the complaint that the identity service made about it, and hands its
 * caller plain text instead of change events.
 */
import type { ComponentProps } from "react"
import { SivoField, SivoInput } from "../../../../base/design-system/index.ts"
import { useMessageText } from "../useMessageText.ts"
import type { FormView } from "../useSignInForm.ts"

export interface StepFieldProps extends Omit<ComponentProps<typeof SivoInput>, "onChange"> {
  readonly view: FormView
  /** The identity service's name for it, under which it complains. */
  readonly name: string
  readonly label: string
  readonly value: string
  readonly onChange: (value: string) => void
}

export function StepField({ view, name, label, onChange, ...inputProps }: StepFieldProps) {
  const textOf = useMessageText()
  // Only the first error for this name is shown. Messages without a field are left to StepForm.
  const complaint = view.messages.find(({ field, type }) => field === name && type === "error")
  // inputProps, with the value in it, is spread first, so a caller cannot override the name, size
  // or spell check set after it.
  return (
    <SivoField
      label={label}
      keepsMessageLine={false}
      error={complaint && textOf(complaint)}
      className="mb-3 min-w-0 flex-1"
    >
      <SivoInput
        {...inputProps}
        name={name}
        size="lg"
        spellCheck={false}
        onChange={(event) => onChange(event.target.value)}
      />
    </SivoField>
  )
}
