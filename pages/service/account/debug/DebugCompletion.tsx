/*
 * Edits the overrides for completions: endpoint, engine configuration and, in a form opened on
 * demand, the parameters. The endpoint and the configuration reach their page-wide stores while
 * somebody types, whereas the parameters wait for the form's Save. The stores use null for "no
 * override", and Reset puts all three back to it.
 */
import { useState } from "react"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import {
  SivoButton,
  SivoField,
  SivoInput,
  SivoTextarea,
  SivoTypographyH3
} from "../../../base/design-system/index.ts"
import {
  forgetCompletionOverrides,
  useCustomCompletionEndpoint,
  useCustomEngineConfigStore,
  useHasDebugOverrides
} from "./completionOverrides.ts"
import { DebugParameters } from "./DebugParameters.tsx"
import { DebugResolutionLevelBadge } from "./DebugValues.tsx"

/** What is to write the answers in this window. Like its form, it is for people who read English. */
export function DebugCompletion() {
  // The form is mounted anew at each opening, so it starts from the stored parameters, and closing
  // it drops its local state.
  const [isFormOpen, setIsFormOpen] = useState(false)
  const { endpoint, setEndpoint } = useCustomCompletionEndpoint()
  // True once one of the three stores is not null. That is why the endpoint field turns an emptied
  // input into null: an empty string would count as an override.
  const hasOverrides = useHasDebugOverrides()
  return (
    <section className="grid gap-3 pb-5">
      <div className="flex min-h-7 items-center gap-3">
        <SivoTypographyH3 className="flex-1 text-ui-sm">Answers in this window</SivoTypographyH3>
        {hasOverrides && (
          <>
            <DebugResolutionLevelBadge level="override" />
            <SivoButton size="xs" variant="secondary" onClick={forgetCompletionOverrides}>
              Reset
            </SivoButton>
          </>
        )}
      </div>
      <SivoField label="Completion endpoint">
        <SivoInput
          value={endpoint ?? ""}
          onChange={({ target }) => setEndpoint(target.value || null)}
        />
      </SivoField>
      <EngineConfigField />
      {isFormOpen ? (
        <DebugParameters onClose={() => setIsFormOpen(false)} />
      ) : (
        <SivoButton
          size="sm"
          variant="secondary"
          className="justify-self-start"
          onClick={() => setIsFormOpen(true)}
        >
          Completion parameters
        </SivoButton>
      )}
    </section>
  )
}

/** Takes what is typed as soon as it is a JSON object. */
function EngineConfigField() {
  const { engineConfig, setEngineConfig } = useCustomEngineConfigStore()
  // What is being typed, or null while the field shows the stored configuration. Half-typed JSON
  // has to live here, as the store takes objects alone.
  const [draft, setDraft] = useState<string | null>(null)
  const text = draft ?? (engineConfig ? JSON.stringify(engineConfig, null, 2) : "")
  // An empty field is no mistake; it means that there is no override.
  const isUnread = text !== "" && readObject(text) === null
  return (
    <SivoField
      label="Engine configuration"
      error={isUnread ? "This is no JSON object." : undefined}
    >
      <SivoTextarea
        rows={3}
        value={text}
        onChange={({ target }) => {
          setDraft(target.value)
          // Text that is not an object yet clears the override. Typing {"a":1} stores null up to
          // the last brace, then the object. On blur, readable text gives way to the stored
          // object, indented by two spaces, while unreadable text stays for correction.
          setEngineConfig(readObject(target.value))
        }}
        onBlur={() => !isUnread && setDraft(null)}
      />
    </SivoField>
  )
}

/**
 * Null covers both text that does not parse and JSON of another kind, such as a number.
 */
function readObject(text: string): Readonly<Record<string, unknown>> | null {
  const value = parseJson(text)
  return isRecord(value) ? value : null
}
