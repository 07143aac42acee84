/*
 * Turns what the composer holds into the content of a message, or tells why there is none to send.
 * The editor's text and chips are encoded first, then skill access is checked, then annotations
 * and files are joined to them, and only the whole is judged for being empty. A session's first
 * message takes the same path and adds toolsets to a valid result. What the user can put right
 * comes back as a value with a translation key, while a file that is not ready throws.
 */
import type { UserContentInput } from "#shared/service/code/content.ts"
import type { Annotation, ChatInputFile, EditorContent } from "../../../talk/composer/index.ts"
import {
  extractCodeMessageContent,
  hasEffectiveCodeMessageContent,
  type MissingSkillId
} from "./encodeMessage.ts"
import { getFileContentFromFiles } from "./messageFiles.ts"
import { getToolsets, type SelectedConnector, type Toolset } from "./toolsets.ts"

/** What a message is made of, as its composer has it. */
export interface CodeMessageData {
  readonly message: EditorContent
  readonly files: readonly ChatInputFile[]
  readonly annotations: readonly Annotation[]
  readonly connectors: readonly SelectedConnector[]
}

/** "busy_local": a running turn on this machine goes on with the skills that it has begun with. */
export type SkillAccess = "allowed" | "busy_local" | "disabled"

export interface PayloadInput {
  readonly data: CodeMessageData
  readonly canUseConnectorReferences: boolean
  /**
   * When false, the files are dropped without a look at them, so one that is still uploading does
   * not stop the message.
   */
  readonly canUseFileUpload: boolean
  readonly skillAccess: SkillAccess
}

export type CodeSubmitError =
  | MissingSkillId
  | { readonly type: "skills_disabled" }
  | { readonly type: "skills_busy_local" }

export type PayloadResult<Value> =
  | { readonly status: "valid"; readonly value: Value }
  | { readonly status: "invalid"; readonly error: CodeSubmitError }
  /** Nothing worth sending. */
  | { readonly status: "empty" }

export interface MessagePayload {
  readonly content: UserContentInput[]
}

export function getCodeMessagePayloadFromFormData(
  input: PayloadInput
): PayloadResult<MessagePayload> {
  const { data, skillAccess } = input
  // The input also serves as the encoder's support, since it carries canUseConnectorReferences. A
  // skill chip with a blank id ends here, so "missing_skill_id" wins over "skills_disabled" when
  // both apply.
  const message = extractCodeMessageContent(data.message, input)
  if (message.status === "invalid") return message
  if (message.hasSkillReferences && skillAccess !== "allowed") {
    const type = skillAccess === "busy_local" ? "skills_busy_local" : "skills_disabled"
    return { status: "invalid", error: { type } }
  }
  const content = [
    ...attachAnnotationsToContent(message.content, data.annotations),
    ...getFileContentFromFiles(input)
  ]
  // Judged after the joining: a file or an annotation alone makes a message, while blank text or a
  // connector reference alone gives "empty".
  return hasEffectiveCodeMessageContent(content)
    ? { status: "valid", value: { content } }
    : { status: "empty" }
}

/** For the first message, which also says what the session can use. */
export function getInitialSessionPayloadFromFormData(
  input: PayloadInput
): PayloadResult<MessagePayload & { readonly toolsets: Toolset[] }> {
  const payload = getCodeMessagePayloadFromFormData(input)
  if (payload.status !== "valid") return payload
  // Without references a mention is encoded as its bare name, so the toolsets are what still
  // carries its id.
  const includeConnectorMentions = !input.canUseConnectorReferences
  const toolsets = getToolsets(input.data, { includeConnectorMentions })
  return { status: "valid", value: { ...payload.value, toolsets } }
}

export const getSessionMessagePayloadFromFormData = getCodeMessagePayloadFromFormData

/** Remarks come first: the text speaks about them. */
const attachAnnotationsToContent = (
  content: readonly UserContentInput[],
  annotations: readonly Annotation[]
): UserContentInput[] => [
  ...annotations.map(({ comment, label, target }): UserContentInput => ({
    type: "annotation",
    comment,
    ...(label !== undefined && { label }),
    ...(target && { target })
  })),
  ...content
]

const submitErrorKeys = {
  skills_disabled: "skill_selection.disabled_error",
  skills_busy_local: "skill_selection.busy_local_error",
  missing_skill_id: "skill_selection.missing_skill_id_error"
} as const

export function getCodeSubmitErrorTranslationKey({
  type
}: Pick<CodeSubmitError, "type">): (typeof submitErrorKeys)[CodeSubmitError["type"]] {
  // Own keys only: a plain lookup would also find inherited ones such as "toString".
  if (!Object.hasOwn(submitErrorKeys, type)) throw new Error("Unsupported Code submit error")
  return submitErrorKeys[type]
}
