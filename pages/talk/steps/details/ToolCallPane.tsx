/*
 * Turns the raw arguments and result of a call into what the card needs, and adds a note if the
 * result was shortened. `renderToolCallDetails` only makes a cheap check and returns undefined if
 * both sides look empty. The costlier reading sits in the `ToolCallPane` component, so it waits
 * until React renders that element.
 */
import type { ReactNode } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { HarnessStepOf, HarnessStepState } from "../HarnessStep.ts"
import {
  getPublicResultJSON,
  getToolCallResponse,
  hasContent,
  hasToolCallResponse,
  separatePictures
} from "../tool-steps/toolCallResponse.ts"
import { ToolCallDetails } from "./ToolCallDetails.tsx"

interface ToolCall {
  readonly state: HarnessStepState
  readonly arguments?: unknown
  readonly result?: unknown
}

/** What was asked and answered. It is read when the row opens: results can be long. */
export function renderToolCallDetails(
  call: ToolCall,
  shortened?: Pick<HarnessStepOf<"tool_call">, "resultCut" | "resultTruncated">
): ReactNode {
  // One side with content is enough. Strings such as "null", " {} " or "[ ]" count as empty
  // without being parsed.
  if (!mayHaveContent(call.arguments) && !mayHaveContent(call.result)) return undefined
  return (
    <div className="flex flex-col gap-1">
      <ToolCallPane call={call} />
      {(shortened?.resultTruncated || shortened?.resultCut) && (
        <ShortenedNote cut={shortened.resultCut} />
      )}
    </div>
  )
}

function ToolCallPane({ call }: { readonly call: ToolCall }) {
  // Pictures are taken out first; only what remains is read as the answer.
  const { pictures, others } = separatePictures(call.result)
  const response = getToolCallResponse(others, call.state === "failed")
  const argumentJSON = getPublicResultJSON(call.arguments)
  return (
    <ToolCallDetails
      argumentJSON={argumentJSON}
      hasArguments={hasContent(argumentJSON)}
      hasResponse={hasToolCallResponse(response)}
      response={response}
      pictures={pictures}
    />
  )
}

/**
 * Sizes are given in thousands of bytes: 84,200 and 8,000 become 84.2 and 8. Without them the note
 * has no numbers.
 */
function ShortenedNote({ cut }: { readonly cut: HarnessStepOf<"tool_call">["resultCut"] }) {
  const t = useTranslations("Chat.step")
  return (
    <p className="text-ui-xs text-subtle">
      {cut
        ? t("result_cut", { kept: cut.keptBytes / 1000, original: cut.originalBytes / 1000 })
        : t("result_truncated")}
    </p>
  )
}

/** Tells without reading them which texts hold nothing. */
const mayHaveContent = (value: unknown): boolean =>
  hasContent(value) &&
  !(typeof value === "string" && /^\s*(?:null|\{\s*\}|\[\s*\])?\s*$/.test(value))
