/*
 * Joins a field of the design system to one name in a form. `SivoFormField` decides how the input
 * is connected, then `FieldInternal` subscribes to the errors of that name and passes what it
 * finds to `SivoField` for display. The label and the hint are parts for use among the children:
 * the label takes its ids from the control's context, the hint its styles from the field's.
 */
import { createContext, useContext, type ReactElement, type ReactNode } from "react"
import {
  Controller,
  get,
  useFormState,
  type FieldErrors,
  type FieldPath,
  type FieldValues,
  type UseControllerReturn
} from "react-hook-form"
import { ControlTextsContext } from "../field/controlTexts.ts"
import { fieldVariants } from "../field/fieldVariants.ts"
import type { FieldFlag } from "../field/getSivoFieldState.ts"
import { SivoField, type SivoFieldProps } from "../field/SivoField.tsx"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import type { SivoPartProps } from "../kit/SivoPartProps.ts"
import { tv } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { SivoTypography } from "../text/SivoTypography.tsx"
import { typographyVariants } from "../text/typographyVariants.ts"
import type { SivoFormState } from "./useSivoForm.ts"

/**
 * Keeps the slots of the plain field and adds one for the hint.
 */
const formFieldVariants = tv({
  extend: fieldVariants,
  slots: { hint: typographyVariants({ className: "block pt-1", size: "xs", variant: "muted" }) }
})

/**
 * Null by default, so that a hint outside a field can be told from one inside and refused.
 */
const FieldContext = createContext<{
  readonly styles: ReturnType<typeof formFieldVariants>
} | null>(null)
/**
 * One object for all fields. As it never changes, providing it does not make the hints render
 * again.
 */
const context = { styles: formFieldVariants() }

/**
 * Leaves out `error` because it comes from the form, and `children` because the outer and inner
 * component take different kinds.
 */
interface FormFieldBinding<
  Values extends FieldValues,
  Name extends FieldPath<Values>,
  Output
> extends Omit<SivoFieldProps, "error" | "children"> {
  readonly form: SivoFormState<Values, Output>
  readonly name: Name
}

export interface SivoFormFieldProps<
  Values extends FieldValues,
  Name extends FieldPath<Values>,
  Output = Values
> extends FormFieldBinding<Values, Name, Output> {
  /** The input with `form.register(name)`, or a function that draws one for a value and its handler. */
  readonly children?: ReactNode | ((controller: UseControllerReturn<Values, Name>) => ReactElement)
}

/** The field of `name` in `form`. Shows what the form finds wrong with it. */
export function SivoFormField<
  Values extends FieldValues,
  Name extends FieldPath<Values>,
  Output = Values
>({ children, ...binding }: SivoFormFieldProps<Values, Name, Output>) {
  // A function gets a `Controller`, which suits inputs that work with a value and a handler. Other
  // children are drawn as they are and must be registered by the caller, or the form does not know
  // them.
  return (
    <FieldInternal {...binding}>
      {typeof children === "function" ? (
        <Controller control={binding.form.control} name={binding.name} render={children} />
      ) : (
        children
      )}
    </FieldInternal>
  )
}

function FieldInternal<Values extends FieldValues, Name extends FieldPath<Values>, Output>({
  form,
  name,
  ...fieldProps
}: FormFieldBinding<Values, Name, Output> & { readonly children: ReactNode }) {
  // Subscribes by name, here and not in the parent, so an error elsewhere in the form need not
  // draw this field again.
  const { errors } = useFormState({ control: form.control, name })
  return (
    <FieldContext value={context}>
      <SivoField keepsMessageLine {...fieldProps} error={errorOf(errors, name)} />
    </FieldContext>
  )
}

/** An error of the field itself. Those of nested fields stand below these. */
function errorOf(errors: FieldErrors, name: string): FieldFlag {
  // `get` follows dotted names, such as `rooms.0.name`, into the nested errors.
  const found: FieldErrors | undefined = get(errors, name)
  // A group keeps its own error in `root`, beside those of its members. With only `{ 0: { name: …
  // } }` there is neither a message nor a type, so the group itself shows as right.
  const { message, type } = found?.root ?? found ?? {}
  // An error without a text still marks the field: `{ type: "required", message: "" }` gives true.
  // The check for a string also keeps out a nested field that is called `message`.
  return typeof message === "string" && message ? message : typeof type === "string"
}

/** Names the input from wherever it stands among the children. Above it the field's `label` does. */
export function SivoFormLabel({ className, children }: SivoPartProps) {
  // Read without insisting on it: where there is no control's context, the label is drawn without
  // id and target.
  const controlTexts = useContext(ControlTextsContext)
  return (
    <label
      id={controlTexts?.labelId}
      htmlFor={controlTexts?.controlId}
      className={context.styles.label({ className: ["mb-2 block w-fit", className] })}
    >
      {children}
    </label>
  )
}

export function SivoFormHint({ className, children }: SivoPartProps) {
  const { styles } = useRequiredContext(
    FieldContext,
    "SivoFormHint must be used within a FormField"
  )
  return (
    <SivoTypography
      className={styles.hint({ className })}
      {...getDesignSystemInspectorAttrs("FormHint")}
    >
      {children}
    </SivoTypography>
  )
}
