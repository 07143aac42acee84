/*
 * Draws one `FormField` with its label, its hint, its input and its errors. The form comes from
 * the context that `DynamicForm` provides, and `formKey` is the thread between them: the input is
 * bound to it, the resolver files the error under it, and the id of the error element is made from
 * it.
 */
import { get, useFormContext, useFormState } from "react-hook-form"
import { SivoField } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { NestedErrors } from "../errors/NestedErrors.tsx"
import { UniversalInputErrorDisplayer } from "../errors/UniversalInputErrorDisplayer.tsx"
import { FieldImplementation } from "../fields/FieldImplementation.tsx"
import type { FormField } from "./formFields.ts"

export interface SchemaFieldProps {
  readonly field: FormField
  /**
   * Must be what `getFormKey` gives for this field, since the resolver uses the same key for the
   * entry and the error.
   */
  readonly formKey: string
  readonly autoFocus: boolean
}

/** What a form keeps as the error of a field. */
export interface SchemaEntryError {
  /**
   * One of the `EntryProblem` names, the type that the schema check gave, or "inner" when it gave
   * none.
   */
  readonly type: string
  /** Of the field itself. */
  readonly message?: string | undefined
  /** Of what lies within its value. */
  readonly inner?: object
}

/** One field with its name, what is to be known of it and what is wrong with it. */
export function SchemaField({ field, formKey, autoFocus }: SchemaFieldProps) {
  const t = useTranslations("Chat.schema_form")
  const { control } = useFormContext()
  // Naming the key limits the subscription to this field, so an error elsewhere need not draw it
  // again.
  const { errors } = useFormState({ control, name: formKey })
  const error: SchemaEntryError | undefined = get(errors, formKey)
  const errorId = `${formKey}-error`
  // A checkbox gets no label, "optional" mark or helper from `SivoField`; its title and
  // description reach it through `FieldImplementation` alone.
  const isCheckbox = field.spec.type === "boolean"
  // The filter drops a missing description and the `false` of fields that are no list, so the
  // space stands only between two real texts.
  const helper = [field.description, field.spec.type === "list" && t("one_on_each_line")]
    .filter(Boolean)
    .join(" ")
  return (
    <SivoField
      label={isCheckbox ? undefined : field.title}
      labelEndContent={
        !isCheckbox &&
        !field.isRequired && <span className="text-ui-xs text-subtle">{t("optional")}</span>
      }
      keepsMessageLine={false}
      error={Boolean(error)}
      helper={isCheckbox ? undefined : helper}
    >
      <FieldImplementation
        spec={field.spec}
        formKey={formKey}
        autoFocus={autoFocus}
        placeholder={field.example}
        errorId={errorId}
        isOptional={!field.isRequired}
        label={field.title}
        description={field.description}
      />
      <UniversalInputErrorDisplayer id={errorId} errorMessage={error?.message} />
      <NestedErrors errors={error?.inner} />
    </SivoField>
  )
}
