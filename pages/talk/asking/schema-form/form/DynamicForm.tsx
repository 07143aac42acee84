/*
 * Draws a schema's values as separate fields and sends what they make. `getFormContent` turns the
 * strategy, the default value and the hidden names into a list of fields, and a field's place in
 * that list ties its form entry, its error and its input together. On a submit the resolver builds
 * the whole value from the entries and checks it, and `send` gets only a value that passed.
 * Changes go to the draft under the schema's own keys, from which a later mount takes them up
 * again.
 */
import { useId, useMemo } from "react"
import { FormProvider } from "react-hook-form"
import { SivoForm, useSivoForm } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { UPLOADING } from "../fields/entries.ts"
import type { FieldSpec } from "../fields/FieldSpec.ts"
import type { DynamicFormStrategy } from "../strategy/resolveFormStrategy.ts"
import { useErrorLocalizer } from "../validation/useErrorLocalizer.ts"
import { dynamicFormResolver } from "./dynamicFormResolver.ts"
import type { FormAction } from "./FormAction.ts"
import { FormActions, ignore } from "./FormActions.tsx"
import { getFormContent, type FormField } from "./formFields.ts"
import { sayBrokenSchema } from "./sayBrokenSchema.ts"
import { SchemaField } from "./SchemaField.tsx"
import { useEarlierEntries, useKeepEntries, type FormDraft } from "./useKeptEntries.ts"
import { useSend } from "./useSend.ts"

export interface SchemaFormProps {
  readonly defaultValue: unknown
  readonly hiddenFields: readonly string[]
  readonly actions: readonly FormAction[]
  /** Gets the value once it is valid. When it rejects, the form keeps everything and says so. */
  readonly onSubmit: (value: unknown) => Promise<void>
  readonly autoFocus: boolean
  readonly draft: FormDraft | undefined
}

/** A form with one field for each value of the schema. */
export function DynamicForm({
  strategy,
  defaultValue,
  hiddenFields,
  actions,
  onSubmit,
  autoFocus,
  draft
}: SchemaFormProps & { readonly strategy: DynamicFormStrategy }) {
  const t = useTranslations("Chat.schema_form")
  const errorsLocale = useErrorLocalizer()
  // The names of a schema mean something in those of a form's fields, so these have none.
  const formId = useId().replaceAll(/\W/g, "")
  const { resolvedSchema } = strategy
  // The order of `content.fields` is what `getFormKey` counts by, so the defaults, the resolver,
  // the draft and the drawing below must all use this same list.
  const content = useMemo(
    () => getFormContent(strategy, defaultValue, hiddenFields),
    [strategy, defaultValue, hiddenFields]
  )
  const getFormKey = (index: number) => `${formId}-${index}`
  // These are keyed by `flatKey` and not by form key, because a form key holds a generated id and
  // a position, which mean nothing to a later form.
  const earlier = useEarlierEntries(draft)
  const form = useSivoForm({
    defaultValues: Object.fromEntries(
      content.fields.map(({ flatKey, initialEntry }, index) => [
        getFormKey(index),
        earlier.has(flatKey) ? earlier.get(flatKey) : initialEntry
      ])
    ),
    resolver: sayBrokenSchema(
      dynamicFormResolver({
        schema: resolvedSchema,
        content,
        getFormKey,
        actions,
        errorsLocale,
        translate: t
      }),
      t("invalid_schema")
    )
  })
  // Translates form keys back to flat keys. An entry that `canBeKept` turns down is left out of
  // the saved record, so the field starts from its initial entry next time.
  useKeepEntries(form, draft, (values) =>
    Object.fromEntries(
      content.fields.flatMap(({ flatKey, spec }, index) => {
        const entry: unknown = values[getFormKey(index)]
        return canBeKept(spec, entry) ? [[flatKey, entry]] : []
      })
    )
  )
  // Both ways of sending share this: the form's own submit, and the buttons of `FormActions` when
  // there are several actions.
  const send = useSend(form, onSubmit)
  const groups = groupFields(content.fields)
  return (
    <FormProvider {...form}>
      <SivoForm
        form={form}
        onSubmit={send}
        onSubmitCapture={actions.length > 1 ? ignore : undefined}
        className="grid-cols-1 gap-3.5 wrap-anywhere"
      >
        {groups.map(({ name, fields }) => {
          // `index` counts over the whole form and not within the group, so only the very first
          // field can take the focus.
          const drawn = fields.map(({ field, index }) => (
            <SchemaField
              key={field.flatKey}
              field={field}
              formKey={getFormKey(index)}
              autoFocus={autoFocus && index === 0}
            />
          ))
          // Fields at the top have an empty group name and stand without a fieldset. The key is
          // the first field's and not the name, since two groups can bear the same name when other
          // fields stand between them.
          return name ? (
            <fieldset
              key={fields[0]!.field.flatKey}
              className="mt-1 grid min-w-0 grid-cols-1 gap-3.5"
            >
              <legend className="mb-2.5 text-ui-sm font-strong">{name}</legend>
              {drawn}
            </fieldset>
          ) : (
            drawn
          )
        })}
        <FormActions form={form} actions={actions} formId={formId} onSubmit={send} />
      </SivoForm>
    </FormProvider>
  )
}

/** A password stays off the disk, and a file that is on its way does not arrive without its page. */
const canBeKept = (spec: FieldSpec, entry: unknown): boolean =>
  !holdsPassword(spec) && !(spec.type === "file" && entry === UPLOADING)

/**
 * Looks through lists as well, so a list whose items are passwords is kept out of the draft too.
 */
const holdsPassword = (spec: FieldSpec): boolean =>
  spec.type === "list"
    ? holdsPassword(spec.item)
    : spec.type === "text" && spec.format === "password"

interface FieldGroup {
  readonly name: string
  /**
   * `index` is the place in `content.fields`, carried along because grouping would otherwise lose
   * the number that the form key needs.
   */
  readonly fields: { readonly field: FormField; readonly index: number }[]
}

/** Neighbours of one record stand together under its name. */
function groupFields(fields: readonly FormField[]): readonly FieldGroup[] {
  const groups: FieldGroup[] = []
  fields.forEach((field, index) => {
    // Only the last group is compared, so the order of the fields never changes. Groups "",
    // "Trip", "Trip", "" give three entries, the middle one with two fields.
    const last = groups.at(-1)
    if (last?.name === field.group) last.fields.push({ field, index })
    else groups.push({ name: field.group, fields: [{ field, index }] })
  })
  return groups
}
