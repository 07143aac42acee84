import type { UserContentInput } from "#shared/service/code/content.ts"
import { toUserContentInput, type OptimisticMessageMetadata } from "../../session-records/index.ts"
import type { AttachmentPreview, EnteredContent } from "../../session-records/index.ts"

interface MessageInput {
  /** As its author has entered it. */
  readonly content: readonly EnteredContent[]
  readonly attachments?: readonly AttachmentPreview[] | undefined
  readonly idempotencyKey?: string | undefined
}

type StagedInput<Input extends MessageInput> = Omit<
  Input,
  "attachments" | "content" | "idempotencyKey"
> & { readonly content: UserContentInput[]; readonly idempotencyKey: string }

/**
 * Takes out of a message what only the page needs to show it. The message that stands for it meanwhile
 * finds that in `staged`, by its key.
 */
export function stageOptimisticMessageForMutation<Input extends MessageInput>(
  { attachments = [], content, idempotencyKey = crypto.randomUUID(), ...input }: Input,
  staged: Map<string, OptimisticMessageMetadata>
): StagedInput<Input> {
  const metadata = {
    ...(attachments.length > 0 && { attachments }),
    ...(content.length > 0 && { content })
  }
  if (Object.keys(metadata).length > 0) staged.set(idempotencyKey, metadata)
  return { ...input, content: toUserContentInput(content), idempotencyKey }
}
