import type { ComponentProps, FormEvent, ReactNode } from "react"
import {
  useFormState,
  type FieldValues,
  type SubmitErrorHandler,
  type SubmitHandler
} from "react-hook-form"
import { fieldVariants } from "../field/fieldVariants.ts"
import { cn } from "../kit/cn.ts"
import type { FormSchema } from "./schemaResolver.ts"
import { useSivoForm, type SivoFormOptions, type SivoFormState } from "./useSivoForm.ts"

interface CommonFormProps<Values extends FieldValues, Output> extends Omit<
  ComponentProps<"form">,
  "onSubmit" | "onInvalid" | "children"
> {
  /** Gets the values once they are valid. The form is busy until its promise settles. */
  readonly onSubmit: SubmitHandler<Output>
  readonly onInvalid?: SubmitErrorHandler<Values> | undefined
}

interface FormFrameProps<Values extends FieldValues, Output> extends CommonFormProps<
  Values,
  Output
> {
  readonly schema?: undefined
  readonly form: SivoFormState<Values, Output>
  readonly children?: ReactNode
}

interface SchemaFormProps<Values extends FieldValues, Output>
  extends
    CommonFormProps<Values, Output>,
    Pick<SivoFormOptions<Values, Output>, "defaultValues" | "mode"> {
  readonly schema: FormSchema<Values, Output>
  /** A function gets the form, which the fields inside need. */
  readonly children?: ReactNode | ((form: SivoFormState<Values, Output>) => ReactNode)
}

export type SivoFormProps<Values extends FieldValues, Output = Values> =
  | SchemaFormProps<Values, Output>
  | FormFrameProps<Values, Output>

/** With a `schema` it keeps its state itself; without, the caller does with `useSivoForm`. */
export function SivoForm<Values extends FieldValues, Output = Values>(
  props: SivoFormProps<Values, Output>
) {
  return props.schema ? <SchemaForm {...props} /> : <FormFrame {...props} />
}

function SchemaForm<Values extends FieldValues, Output>({
  schema,
  defaultValues,
  mode,
  children,
  ...frameProps
}: SchemaFormProps<Values, Output>) {
  // The form stays one object while its state changes, so a remembered rendering would be stale.
  "use no memo"
  const form = useSivoForm({ schema, defaultValues, mode })
  return (
    <FormFrame {...frameProps} form={form}>
      {typeof children === "function" ? children(form) : children}
    </FormFrame>
  )
}

function FormFrame<Values extends FieldValues, Output>({
  form,
  onSubmit,
  onInvalid,
  className,
  children,
  ...formProps
}: FormFrameProps<Values, Output>) {
  const { errors, isSubmitting } = useFormState({ control: form.control })
  const submit = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    // React hands the event on to the form that holds the dialog in which this one stands.
    event.stopPropagation()
    if (!isSubmitting) void form.handleSubmit(onSubmit, onInvalid)(event)
  }
  // What is wrong with the values as a whole has no field to stand below.
  const message = errors.root?.message ?? (errors as FieldValues)[""]?.message
  return (
    <form noValidate {...formProps} onSubmit={submit} className={cn("grid gap-3", className)}>
      {children}
      <div aria-live="polite" className="contents">
        {message && <p className={fieldVariants().error()}>{message}</p>}
      </div>
    </form>
  )
}
