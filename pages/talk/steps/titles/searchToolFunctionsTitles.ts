/*
 * Words the title of a search for the details of tools: one function is named, several are
 * counted, and none gives a general text. Failed and interrupted searches skip this choice.
 */
import type { HarnessStepOf } from "../HarnessStep.ts"
import type { TranslatedString } from "../TranslatedString.ts"

type SearchStep = HarnessStepOf<"search_tool_functions">

/** Of a search that looks up how tools are used, rather than which there are. */
export function formatSearchToolFunctionsDetailsTitle(step: SearchStep): TranslatedString {
  const { state } = step
  if (state === "failed" || state === "interrupted") {
    return (t) => t(`Chat.tool.search_tool_functions.details_${state}`)
  }
  // Every state that gets here and is not "done" reads as loading.
  return formatSearchToolFunctionsDetailsActionTitle(step, state === "done" ? "done" : "loading")
}

export function formatSearchToolFunctionsDetailsActionTitle(
  { detailsFunctions = [] }: SearchStep,
  phase: "loading" | "done"
): TranslatedString {
  // Two entries are enough to tell none, one and several apart.
  const [first, second] = detailsFunctions
  if (!first) return (t) => t(`Chat.tool.search_tool_functions.details_${phase}`)
  if (second) {
    const count = detailsFunctions.length
    return (t) => t(`Chat.tool.search_tool_functions.details_${phase}_with_count`, { count })
  }
  return (t) =>
    t(`Chat.tool.search_tool_functions.details_${phase}_with_function`, {
      functionName: first.name
    })
}
