import type { CodeSession } from "./sessions.ts"

/** Sessions of this machine tell whether they were looked at; those of the cloud where that is switched on. */
export const tracksUnseen = (
  { currentHostKind }: Pick<CodeSession, "currentHostKind">,
  isUnseenEnabled: boolean
): boolean => isUnseenEnabled || currentHostKind === "local"
