import type { ComponentProps, KeyboardEvent } from "react"
import { useFormContext } from "react-hook-form"
import { SivoInput, SivoTextarea } from "../../../../base/design-system/index.ts"
import { CheckField, ChoicesField } from "./CheckFields.tsx"
import { ChoiceField } from "./ChoiceField.tsx"
import type { FieldSpec, TextSpec } from "./FieldSpec.ts"
import { FileField } from "./FileField.tsx"

export interface FieldImplementationProps {
  readonly spec: FieldSpec
  /** Under which the form keeps the entry. */
  readonly formKey: string
  /** Names widgets of several parts. */
  readonly label: string
  /** Stands beside a checkbox. */
  readonly description?: string | undefined
  readonly autoFocus?: boolean | undefined
  readonly placeholder?: string | undefined
  /** The element that tells what is wrong. */
  readonly errorId?: string | undefined
  /** Nothing may be chosen again. */
  readonly isOptional?: boolean | undefined
}

/** The widget of one field. It keeps what was entered; the form reads it when it is sent. */
export function FieldImplementation({
  spec,
  formKey,
  label,
  description,
  errorId,
  isOptional = false,
  ...others
}: FieldImplementationProps) {
  const { register } = useFormContext()
  const props = { ...others, "aria-describedby": errorId }
  switch (spec.type) {
    case "number":
      return (
        <SivoInput
          {...register(formKey)}
          {...props}
          type="number"
          min={spec.min}
          max={spec.max}
          step={spec.format === "integer" ? 1 : "any"}
        />
      )
    case "date":
      return (
        <SivoInput
          {...register(formKey)}
          {...props}
          type={spec.level === "date" ? "date" : "datetime-local"}
          // Seconds are there when the value has some.
          step={spec.level === "date" ? undefined : "any"}
          className="w-fit"
        />
      )
    case "choice":
      return <ChoiceField {...props} spec={spec} formKey={formKey} isOptional={isOptional} />
    case "choices":
      return (
        <ChoicesField options={spec.options} formKey={formKey} label={label} errorId={errorId} />
      )
    case "boolean":
      return (
        <CheckField formKey={formKey} label={label} description={description} errorId={errorId} />
      )
    case "list":
      return <GrowingText {...register(formKey)} {...props} dir="auto" />
    case "file":
      return (
        <div role="group" aria-label={label}>
          <FileField formKey={formKey} errorId={errorId} />
        </div>
      )
    case "text":
      return isOneLine(spec) ? (
        <SivoInput
          {...register(formKey)}
          {...props}
          type={inputTypes[spec.format ?? ""] ?? "text"}
          dir="auto"
          autoComplete={spec.format === "password" ? "off" : undefined}
        />
      ) : (
        <GrowingText {...register(formKey)} {...props} dir="auto" onKeyDown={submitWithEnter} />
      )
    default:
      return null
  }
}

const inputTypes: Readonly<Record<string, string>> = {
  email: "email",
  uri: "url",
  url: "url",
  password: "password"
}

/** What has a form of its own has no second line. */
const isOneLine = ({ format, pattern }: TextSpec): boolean =>
  format !== undefined || pattern !== undefined

/** One line high as long as that is enough. */
function GrowingText({ autoFocus, ...props }: ComponentProps<typeof SivoTextarea>) {
  return (
    <SivoTextarea
      {...props}
      // The form asks for it where nobody writes.
      autoFocus={autoFocus}
      rows={1}
      className="field-sizing-content max-h-60 overflow-y-auto py-1"
    />
  )
}

/** As in the message field: Enter sends, and with Shift begins a line. */
function submitWithEnter(event: KeyboardEvent<HTMLTextAreaElement>): void {
  if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return
  event.preventDefault()
  if (!event.repeat) event.currentTarget.form?.requestSubmit()
}
