import { useMemo, useState } from "react"
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { AnsweredValues } from "./form/AnsweredValues.tsx"
import { DynamicForm } from "./form/DynamicForm.tsx"
import type { FormAction } from "./form/FormAction.ts"
import { JsonForm } from "./form/JsonForm.tsx"
import type { FormDraft } from "./form/useKeptEntries.ts"
import { JsonDisplayer } from "./JsonDisplayer.tsx"
import { resolveFormStrategy } from "./strategy/resolveFormStrategy.ts"

export interface UniversalInputFormProps {
  readonly schema: JsonSchema
  /** What the form begins with; when it is read only, what was answered. */
  readonly defaultValue?: unknown
  /** JSON paths of values that go along unseen. */
  readonly hiddenFields?: readonly string[] | undefined
  readonly isReadOnly: boolean
  readonly actions: readonly FormAction[]
  /** Gets a valid value. When it rejects, the form is there again with all that was entered. */
  readonly onSubmit: (value: unknown) => Promise<void>
  readonly autoFocus?: boolean
  /** Keeps what was entered when the form is left before it is sent. Loaded, and the same one each time. */
  readonly draft?: FormDraft
}

/** Asks for the value that a schema describes, and shows it once it is there. */
export function UniversalInputForm({ isReadOnly, ...props }: UniversalInputFormProps) {
  // An answer may count before the service has it, and be taken back.
  const [isOnItsWay, setOnItsWay] = useState(false)
  const send = async (value: unknown) => {
    setOnItsWay(true)
    await props.onSubmit(value)
    props.draft?.dropDraft()
    setOnItsWay(false)
  }
  return (
    <>
      {(!isReadOnly || isOnItsWay) && (
        <div hidden={isReadOnly}>
          <EditableForm {...props} onSubmit={send} />
        </div>
      )}
      {isReadOnly && <AnsweredForm {...props} />}
    </>
  )
}

const noFields: readonly string[] = []

function EditableForm({
  schema,
  defaultValue,
  hiddenFields = noFields,
  autoFocus = false,
  draft,
  ...others
}: Omit<UniversalInputFormProps, "isReadOnly">) {
  const strategy = useMemo(() => resolveFormStrategy(schema, false), [schema])
  // The answer comes back as the value while it is on its way. The form keeps what it began with.
  const [firstValue] = useState(defaultValue)
  const props = { ...others, hiddenFields, autoFocus, draft, defaultValue: firstValue }
  return strategy.type === "dynamic" ? (
    <DynamicForm {...props} strategy={strategy} />
  ) : (
    <JsonForm
      {...props}
      schema={strategy.resolvedSchema}
      draft={asksForPassword(schema) ? undefined : draft}
    />
  )
}

/** Nobody can tell where in a text it would stand, so that nothing of that is kept. */
const asksForPassword = (schema: JsonSchema): boolean =>
  JSON.stringify(schema).includes('"format":"password"')

function AnsweredForm({
  schema,
  defaultValue,
  hiddenFields = noFields
}: Pick<UniversalInputFormProps, "schema" | "defaultValue" | "hiddenFields">) {
  const strategy = useMemo(() => resolveFormStrategy(schema, true), [schema])
  return strategy.type === "dynamic" ? (
    <AnsweredValues strategy={strategy} value={defaultValue} hiddenFields={hiddenFields} />
  ) : (
    <JsonDisplayer value={defaultValue} hiddenFields={hiddenFields} />
  )
}
