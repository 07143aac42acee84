/*
 * Reshapes a runtime question for pages by splitting its options into parallel lists, and leaves
 * out fields that would say nothing.
 */
import type { UserQuestion } from "#shared/service/code/callbacks.ts"
import type { AppServerPublicCallback } from "../replica/ReplicaState.ts"

type Question = Extract<
  AppServerPublicCallback["detail"],
  { readonly kind: "user_input" }
>["questions"][number]

/** A question as pages ask it. Descriptions and recommendations are lists beside the labels. */
export function userQuestionCallbackInput({
  question,
  context,
  options,
  multiSelect
}: Question): UserQuestion {
  // The lists match by index, so gaps are filled with null or false: with the second of two
  // options recommended, recommendedOptions is [false, true].
  return {
    question,
    ...(context && { context }),
    options: options.map(({ label }) => label),
    ...(options.some(({ description }) => description) && {
      optionDescriptions: options.map(({ description }) => description || null)
    }),
    ...(options.some(({ recommended }) => recommended) && {
      recommendedOptions: options.map(({ recommended }) => recommended === true)
    }),
    ...(multiSelect && { multiSelect })
  }
}
