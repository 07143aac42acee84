/*
 * Lets somebody write the whole value as JSON text in one field named `json`, with the schema to
 * unfold below it. The text begins with an earlier draft or else with the default value without
 * its hidden fields, which the resolver merges in again before it checks. What the resolver finds
 * wrong lands under `errors.json`, where `JsonField` reads it, while a broken schema or a failed
 * sending is kept as the form's root error. `FormActions` and the form itself send through the
 * same `send`.
 */
import { useId, useState, type ReactNode } from "react"
import { useFormState, type Control } from "react-hook-form"
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import {
  IconChevronDownSm,
  IconChevronUpSm,
  SivoButton,
  SivoCodeSnippet,
  SivoField,
  SivoForm,
  SivoTextarea,
  useSivoForm,
  Accordion
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { NestedErrors } from "../errors/NestedErrors.tsx"
import { removeMatchingFields } from "../hidden-fields/removeMatchingFields.ts"
import { useErrorLocalizer } from "../validation/useErrorLocalizer.ts"
import type { SchemaFormProps } from "./DynamicForm.tsx"
import { FormActions, ignore } from "./FormActions.tsx"
import { getJsonDraft } from "./getJsonDraft.ts"
import { jsonFormResolver } from "./jsonFormResolver.ts"
import { sayBrokenSchema } from "./sayBrokenSchema.ts"
import { useEarlierEntries, useKeepEntries } from "./useKeptEntries.ts"
import { useSend } from "./useSend.ts"

/** For what no field can hold: the value is written as JSON, beside the schema. */
export function JsonForm({
  schema,
  defaultValue,
  hiddenFields,
  actions,
  onSubmit,
  autoFocus,
  draft
}: SchemaFormProps & { readonly schema: JsonSchema }) {
  const t = useTranslations("Chat.schema_form")
  const errorsLocale = useErrorLocalizer()
  const formId = useId()
  // The draft holds the raw text under this one name. Anything there that is not a string is
  // passed over below.
  const earlier = useEarlierEntries(draft).get("json")
  // A default of null counts as none, so the text then starts from the schema's draft. Hidden
  // fields are taken out here so that nobody sees them in the text.
  const beginning = removeMatchingFields(defaultValue ?? getJsonDraft(schema), hiddenFields)
  const form = useSivoForm({
    defaultValues: {
      json: typeof earlier === "string" ? earlier : JSON.stringify(beginning, null, 2)
    },
    resolver: sayBrokenSchema(
      jsonFormResolver({
        schema,
        defaultValue,
        hiddenFields,
        actions,
        errorsLocale,
        // The resolver passes no line when the parser's message names none, and the text then
        // counts as incomplete.
        translateSyntaxError: (line) =>
          line === undefined ? t("incomplete_json") : t("invalid_json", { line })
      }),
      t("invalid_schema")
    )
  })
  // The text is kept as it was typed, even while it can't be parsed, so half-written JSON comes
  // back after the form was left.
  useKeepEntries(form, draft, ({ json }) => ({ json }))
  const send = useSend(form, onSubmit)
  return (
    <SivoForm
      form={form}
      onSubmit={send}
      onSubmitCapture={actions.length > 1 ? ignore : undefined}
      className="grid-cols-1 wrap-anywhere"
    >
      <JsonField control={form.control} errorId={`${formId}-error`}>
        <SivoTextarea
          {...form.register("json")}
          // The form asks for it where nobody writes.
          autoFocus={autoFocus}
          dir="ltr"
          spellCheck={false}
          aria-describedby={`${formId}-error`}
          rows={4}
          className="field-sizing-content max-h-[min(50dvh,420px)] overflow-y-auto font-mono text-code wrap-anywhere"
        />
      </JsonField>
      <SchemaText schema={schema} />
      <FormActions form={form} actions={actions} formId={formId} onSubmit={send} />
    </SivoForm>
  )
}

/**
 * Subscribes to the errors by itself, so the message can change without `JsonForm` having to read
 * the form state.
 */
function JsonField({
  control,
  errorId,
  children
}: {
  readonly control: Control
  /**
   * Has to be the id that the textarea names in `aria-describedby`; otherwise the messages are not
   * tied to the input.
   */
  readonly errorId: string
  readonly children: ReactNode
}) {
  const t = useTranslations("Chat.schema_form")
  const { errors } = useFormState({ control })
  // Two shapes arrive here. Text that can't be parsed gives `message` alone, and a value that
  // fails the schema gives `inner`, the errors by their place in the value. Without an error both
  // are undefined.
  const { message, inner } = (errors.json ?? {}) as { message?: string; inner?: object }
  return (
    <SivoField label={t("json")} keepsMessageLine={false} error={Boolean(errors.json)}>
      {children}
      <div id={errorId}>
        <NestedErrors errors={inner ?? { message }} />
      </div>
    </SivoField>
  )
}

/**
 * Starts closed and shows the schema with an indent of two, the same as the text that the form
 * begins with.
 */
function SchemaText({ schema }: { readonly schema: JsonSchema }) {
  const t = useTranslations("Chat.schema_form")
  const [isOpen, setOpen] = useState(false)
  return (
    <div>
      <SivoButton
        variant="ghost-muted"
        size="xs"
        icon={isOpen ? IconChevronUpSm : IconChevronDownSm}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="-ms-2 aria-expanded:bg-transparent"
      >
        {t("schema")}
      </SivoButton>
      <Accordion isOpen={isOpen} className="pt-1.5">
        <SivoCodeSnippet
          code={JSON.stringify(schema, null, 2)}
          language="json"
          hideHeader
          size="sm"
          className="max-h-60"
        />
      </Accordion>
    </div>
  )
}
