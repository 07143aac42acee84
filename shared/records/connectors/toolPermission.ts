export type ToolPermission = "allow" | "ask"

/** What a server says of one of its tools. */
export interface ToolAnnotations {
  readonly readOnlyHint?: boolean | undefined
  readonly destructiveHint?: boolean | undefined
  readonly idempotentHint?: boolean | undefined
}

/** A tool that may do harm, or says nothing of it, asks before each call. */
export function getDefaultToolPermission(annotations: ToolAnnotations = {}): ToolPermission {
  const { readOnlyHint, destructiveHint, idempotentHint } = annotations
  if (readOnlyHint) return "allow"
  const saysNothing = destructiveHint === undefined && idempotentHint === undefined
  return saysNothing || destructiveHint || idempotentHint === false ? "ask" : "allow"
}

/** What the user has chosen counts before what the server says of its tool. */
export const getEffectiveToolPermission = (
  stored: ToolPermission | undefined,
  annotations: ToolAnnotations | undefined
): ToolPermission => stored ?? getDefaultToolPermission(annotations)
