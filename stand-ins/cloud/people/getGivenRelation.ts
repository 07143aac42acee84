import type { PrimitiveRelation, ShareChange } from "#shared/service/shares.ts"
import { groups } from "./groups.ts"

/** How a thing is given to others. */
export interface Given {
  /** What everybody in the workspace may do. */
  readonly workspaceRelation: PrimitiveRelation | null
  /** Of people and groups. */
  readonly shares: readonly ShareChange[]
}

/** The strongest of what the workspace, a group or the person is given. */
export function getGivenRelation(
  { workspaceRelation, shares }: Given,
  personId: string
): PrimitiveRelation | null {
  const isForPerson = ({ subject }: ShareChange): boolean =>
    "userId" in subject
      ? subject.userId === personId
      : groups.some(({ id, memberIds }) => id === subject.groupId && memberIds.includes(personId))
  const relations = shares.filter(isForPerson).map(({ relation }) => relation)
  if (workspaceRelation) relations.push(workspaceRelation)
  return relations.includes("editor") ? "editor" : (relations[0] ?? null)
}
