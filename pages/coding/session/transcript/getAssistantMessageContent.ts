import { withSessionWork, type SessionWork } from "../../../talk/steps/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"
import type { AssistantMessageContent, CodeMessagePart } from "./displayParts.ts"
import type { LocalMcpAppSupport } from "./mcpApps.ts"
import { toCodeAssistantMessageParts } from "./toCodeAssistantMessageParts.ts"
import { toCodeTodoLists } from "./todoLists.ts"

/** What a message is read with. */
export interface MessageContentInputs extends SessionWork {
  readonly localMcpApps: LocalMcpAppSupport
  readonly isGenerating: boolean
}

interface Known {
  readonly inputs: MessageContentInputs
  readonly content: AssistantMessageContent
}
const contents = new WeakMap<object, Known>()

/** The same message read with the same inputs gives the same object. */
export function getAssistantMessageContent(
  message: Pick<SessionMessage, "id" | "contentChunks">,
  inputs: MessageContentInputs
): AssistantMessageContent {
  const known = contents.get(message)
  if (known && areSame(known.inputs, inputs)) return known.content
  const { id: messageId, contentChunks } = message
  const parts = toCodeAssistantMessageParts({ ...inputs, contentChunks, messageId })
  const withWork = parts.map((part) => addSessionWork(part, inputs))
  const content = { parts: withWork, todoLists: toCodeTodoLists(contentChunks) }
  contents.set(message, { inputs, content })
  return content
}

function addSessionWork(part: CodeMessagePart, work: SessionWork): CodeMessagePart {
  if (part.type !== "harness_steps") return part
  const steps = withSessionWork(part.steps, work)
  // Keeps the part itself when no step was replaced, so its identity changes just with its steps.
  return steps.every((step, place) => step === part.steps[place]) ? part : { ...part, steps }
}

/**
 * Compares by identity, so callers have to pass the same objects to get a hit. An input added to
 * MessageContentInputs has to be compared here too, or old content would be given for new values.
 */
const areSame = (a: MessageContentInputs, b: MessageContentInputs): boolean =>
  a.localMcpApps === b.localMcpApps &&
  a.isGenerating === b.isGenerating &&
  a.backgroundProcesses === b.backgroundProcesses &&
  a.subagents === b.subagents
