/*
 * Builds the next list of answers from one choice and leaves the list it was given unchanged.
 */
import type { ToolPermissionIdentity } from "../../message-model/index.ts"
import type {
  PendingToolConfirmationItem,
  ToolConfirmationAnswer,
  ToolConfirmationRequest
} from "./ToolConfirmation.ts"

/** The answers with one more. What is allowed from now on is allowed to the calls that still wait, too. */
export function getNextPendingToolConfirmationAnswers({
  currentAnswers,
  currentItem,
  items,
  request
}: {
  readonly currentAnswers: readonly ToolConfirmationAnswer[]
  readonly currentItem: PendingToolConfirmationItem
  readonly items: readonly PendingToolConfirmationItem[]
  readonly request: ToolConfirmationRequest
}): readonly ToolConfirmationAnswer[] {
  // Copies the whole request, so an implied answer carries the same rememberScope as the chosen
  // one.
  const answerWith = ({ id, toolCall }: PendingToolConfirmationItem): ToolConfirmationAnswer => ({
    id,
    toolCallId: toolCall.id,
    ...request
  })
  const answers = [...currentAnswers, answerWith(currentItem)]
  const { permissionIdentity } = currentItem
  // A denial, a single permission or a call without identity answers nothing but itself.
  if (request.confirmation !== "allow" || !request.rememberScope || !permissionIdentity) {
    return answers
  }
  // Includes the current item, so no call is answered twice. If write, write and call wait and the
  // first write is allowed for good, the second write is added and call still waits.
  const answered = new Set(answers.map(({ id }) => id))
  const implied = items.filter(
    (item) =>
      !answered.has(item.id) &&
      isSameFunctionPermissionIdentity(item.permissionIdentity, permissionIdentity)
  )
  return [...answers, ...implied.map(answerWith)]
}

/** Nameless functions are never the same. */
const isSameFunctionPermissionIdentity = (
  one: ToolPermissionIdentity | undefined,
  other: ToolPermissionIdentity
): boolean =>
  Boolean(one?.functionName && one.integrationId) &&
  one?.functionName === other.functionName &&
  one?.integrationId === other.integrationId
