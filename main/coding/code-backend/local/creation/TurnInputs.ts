/*
 * Turns the parts of a written message into agent input, and settles its attachments with the
 * host. Unsupported parts are refused first, then all attachments are resolved, and skills are
 * imported last, one by one in the order of the message. Committing the attachments is a separate
 * step that the caller takes after sending, with the same session id and message key.
 */
import { isAbsolute } from "node:path"
import type { UserContentInput } from "#shared/service/code/content.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import {
  AppServerCodeInputError,
  turnInputToAppServer,
  type TurnAttachment,
  type TurnContentPart,
  type TurnInput
} from "../../../agent-runtime/index.ts"
import type { AttachmentResolver, LocalBackend, SkillImporter } from "../LocalBackend.ts"
import { CLOUD_SKILL_BUSY } from "../skills/LocalSkills.ts"
import { AppServerAttachmentError, AppServerAttachmentResolverError } from "./attachmentErrors.ts"

const logger = getLogger("code-backend")

/** A running turn goes on with the skills that it has begun with. */
export const REFUSE_SKILLS_WHILE_RUNNING: SkillImporter = async () => {
  throw new AppServerCodeInputError(CLOUD_SKILL_BUSY)
}

type AttachmentInput = Parameters<AttachmentResolver["resolve"]>[0]

/** Turns what somebody has written into what the agent gets. */
export class TurnInputs {
  readonly #backend: Pick<LocalBackend, "host">

  constructor(backend: Pick<LocalBackend, "host">) {
    this.#backend = backend
  }

  /** A message that is refused brings no skill into its session. */
  async turnInput(
    content: readonly UserContentInput[],
    sessionId: string,
    messageIdempotencyKey: string,
    skills: SkillImporter
  ): Promise<TurnInput> {
    // Must stay ahead of the loop: a part or attachment that is refused throws here, before any
    // skill has been imported.
    const attachments = await this.#resolveTurnAttachments(
      content,
      sessionId,
      messageIdempotencyKey
    )
    const parts: TurnContentPart[] = []
    for (const part of content) {
      // Not reached by a resource link at run time, since resolving the attachments has already
      // thrown for one.
      if (part.type === "resource_link") continue
      if (part.type !== "resource_id") parts.push(part)
      else if (part.subType === "skill") {
        // A skill becomes a slash command in plain text: if the importer answers "tidy", the agent
        // gets "/tidy".
        parts.push({ type: "text", text: `/${await skills(part.id)}` })
      } else parts.push(attachments.get(part.id)!)
    }
    return turnInputToAppServer(parts)
  }

  async commitAttachments(
    sessionId: string,
    messageIdempotencyKey: string,
    content: readonly UserContentInput[]
  ): Promise<void> {
    const attachmentIds = attachmentIdsOf(content)
    const { attachments } = this.#backend.host
    // A host without attachment support is no error here, whereas `resolveAttachment` throws for
    // it.
    if (!attachments || attachmentIds.length === 0) return
    try {
      await attachments.commit({ attachmentIds, messageIdempotencyKey, sessionId })
    } catch (error) {
      // Swallowed after logging, because the message has been sent by then and an error would make
      // it look refused.
      logger.error(
        `Failed to commit attachments for message ${messageIdempotencyKey} on session ${sessionId}; they may be reaped early: ${String(error)}`
      )
    }
  }

  /**
   * Failures come out as two kinds of error. A host without support or content that could not be
   * resolved gives `AppServerAttachmentError`; other resolver failures and a relative path give
   * `AppServerAttachmentResolverError`.
   */
  async resolveAttachment(input: AttachmentInput): Promise<TurnAttachment> {
    const { attachments } = this.#backend.host
    const { attachmentId } = input
    if (!attachments) {
      const message = `This session host cannot read attachment ${attachmentId}`
      throw new AppServerAttachmentError("unsupported", message)
    }
    const resolved = await attachments.resolve(input)
    if (!resolved.ok) {
      const { type, message } = resolved.error
      throw type === "content-resolution-failed"
        ? new AppServerAttachmentError("unresolved", message)
        : new AppServerAttachmentResolverError(message)
    }
    if (!isAbsolute(resolved.value.path)) {
      const message = `Attachment ${attachmentId} resolved to a relative path`
      throw new AppServerAttachmentResolverError(message)
    }
    const { messageIdempotencyKey: attachmentMessageIdempotencyKey } = input
    return {
      type: "attachment",
      fileId: attachmentId,
      ...resolved.value,
      attachmentMessageIdempotencyKey
    }
  }

  async #resolveTurnAttachments(
    content: readonly UserContentInput[],
    sessionId: string,
    messageIdempotencyKey: string
  ): Promise<ReadonlyMap<string, TurnAttachment>> {
    for (const part of content) {
      if (part.type === "resource_link" || isConnector(part)) {
        throw new AppServerCodeInputError(
          "Local app-server sessions do not support Code toolsets or resource links"
        )
      }
    }
    const ids = attachmentIdsOf(content)
    // The attachments are resolved side by side. The first failure rejects the whole message,
    // though the other lookups already begun are not stopped.
    const resolved = await Promise.all(
      ids.map((attachmentId) =>
        this.resolveAttachment({ attachmentId, messageIdempotencyKey, sessionId })
      )
    )
    // Keyed by `fileId`, which `turnInput` looks up with the part's own id.
    return new Map(resolved.map((attachment) => [attachment.fileId, attachment]))
  }
}

/**
 * Shared with `LocalSessionCreation`, which uses it to refuse connectors before a session is
 * opened.
 */
export const isConnector = (part: UserContentInput): boolean =>
  part.type === "resource_id" && part.subType === "connector"

/**
 * Gives each id once, in order of first appearance: attachments a, b, a become [a, b], so a file
 * used twice is resolved and committed once.
 */
const attachmentIdsOf = (content: readonly UserContentInput[]): string[] => [
  ...new Set(
    content.flatMap((part) =>
      part.type === "resource_id" && part.subType === "attachment" ? part.id : []
    )
  )
]
