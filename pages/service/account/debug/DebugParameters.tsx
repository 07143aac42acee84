/*
 * Edits a local copy of the completion parameters and writes it to the shared store on submit, so
 * unsaved typing has no effect on answers. On the way there `toCompletionParameters` tidies the
 * values, and a result without a name or prompt is stored as null, which means no override. The
 * hint below the prompt comes from `checkSystemPrompt` and does not prevent saving.
 */
import { useState } from "react"
import {
  SivoButton,
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel,
  SivoDialogFooter,
  SivoField,
  SivoInput,
  SivoTextarea
} from "../../../base/design-system/index.ts"
import { checkSystemPrompt } from "./checkSystemPrompt.ts"
import {
  toCompletionParameters,
  useCustomCompletionParameters,
  type CompletionParameters
} from "./completionOverrides.ts"

/** For the service's own people, who all read English. */
const checkTexts = {
  text: "No JSON detected. SP will be text only.",
  message: "Valid JSON system message.",
  otherJson: "Valid JSON, but not a valid system message. SP will be text only."
}

/** Lets somebody try another model or another system prompt. */
export function DebugParameters({ onClose }: { readonly onClose: () => void }) {
  const { parameters, setParameters } = useCustomCompletionParameters()
  // Seeded at mount alone: a later change of the store does not alter what an open form holds.
  const [values, setValues] = useState<CompletionParameters>(parameters ?? {})
  // Merges one level deep, so `capabilities` is replaced as a whole. A second capability would
  // have to be carried over by the checkbox's handler.
  const change = (part: CompletionParameters) => setValues({ ...values, ...part })
  const { modelName = "", capabilities, systemPrompt = "" } = values
  return (
    <form
      className="grid gap-2"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load a page, and the overrides
        // live just as long as this one.
        event.preventDefault()
        // React's submit events bubble through the component tree, so a form around this one would
        // otherwise receive the event as well.
        event.stopPropagation()
        const entered = toCompletionParameters(values)
        // Vision alone is no override: a name of two blanks with Vision ticked is tidied to {} and
        // saved as null. The name " big " is saved as "big", with vision false if the box was
        // never touched.
        setParameters(entered.modelName || entered.systemPrompt ? entered : null)
        onClose()
      }}
    >
      <SivoField label="Model name">
        <SivoInput
          value={modelName}
          onChange={({ target }) => change({ modelName: target.value })}
        />
      </SivoField>
      <SivoCheckboxContainer>
        <SivoCheckbox
          checked={capabilities?.vision ?? false}
          onCheckedChange={(vision) => change({ capabilities: { vision: vision === true } })}
        />
        <SivoCheckboxLabel>Vision</SivoCheckboxLabel>
      </SivoCheckboxContainer>
      <SivoField
        label="System prompt"
        helper={systemPrompt ? checkTexts[checkSystemPrompt(systemPrompt)] : undefined}
      >
        <SivoTextarea
          rows={6}
          value={systemPrompt}
          onChange={({ target }) => change({ systemPrompt: target.value })}
        />
      </SivoField>
      <SivoDialogFooter>
        <SivoButton type="submit">Save</SivoButton>
      </SivoDialogFooter>
    </form>
  )
}
