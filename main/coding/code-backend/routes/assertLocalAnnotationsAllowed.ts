/*
 * Gates message content by its annotations: without any it passes at once, otherwise the provider
 * must support them and every target must name the given session.
 */
import type { UserContentInput } from "#shared/service/code/content.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import { refusal } from "../errors/refusals.ts"

/** A comment on a passage means nothing in a session that does not have the passage. */
export async function assertLocalAnnotationsAllowed(
  { localCodeProvider }: Pick<CodeRequestContext, "localCodeProvider">,
  content: readonly UserContentInput[],
  sessionId: string
): Promise<void> {
  const annotations = content.filter((part) => part.type === "annotation")
  if (annotations.length === 0) return
  if (!(await localCodeProvider.supportsAnnotations())) {
    throw refusal("FORBIDDEN", "Annotations are not available")
  }
  // An annotation without a target passes. One that points to another session refuses the whole
  // message.
  if (annotations.some(({ target }) => target && target.sessionId !== sessionId)) {
    throw refusal("BAD_REQUEST", "Annotations must refer to this session")
  }
}
