/*
 * Joins the stored shares of a skill with the calls that change them, in the form that the sharing
 * dialog takes. For a skill that isn't the user's own, the shares are not asked for and no owner
 * is given.
 */
import { useQuery } from "@tanstack/react-query"
import type { UserSession } from "#shared/service/session.ts"
import type { Skill } from "#shared/service/skills.ts"
import {
  SHARE_TO_PRIMITIVE,
  useStoredShareData,
  type ShareData
} from "../../../parts/sharing/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"
import { skillSharesRead } from "../reads.ts"

/** With whom one of the user's own skills is shared. */
export function useSkillShareData({ skillId, isOwner }: Skill, { user }: UserSession): ShareData {
  const sharesRead = skillSharesRead(procedureUtils, skillId)
  return useStoredShareData({
    queryKey: sharesRead.queryKey,
    query: useQuery({ ...sharesRead, enabled: isOwner }, queryClient),
    ownerId: isOwner ? user.id : undefined,
    availableRelations: ["reader", "editor"],
    changeShares: (change) => apiWithoutReact.skills.changeShares.mutate({ skillId, ...change }),
    // With a relation the scope becomes `workspace`, and `SHARE_TO_PRIMITIVE` puts the relation
    // into the service's terms. Without one it becomes `private`, and the empty relation is passed
    // on as it is.
    setWorkspaceRelation: (relation) =>
      apiWithoutReact.skills.setSharingScope.mutate({
        skillId,
        sharingScope: relation ? "workspace" : "private",
        workspaceRelation: relation && SHARE_TO_PRIMITIVE[relation]
      }),
    // The list shows a skill among those of the workspace, or with the user's own.
    onSettled: () => queryClient.invalidateQueries({ queryKey: procedureUtils.skills.pathKey() })
  })
}
