/*
 * Connects the general share dialog to the plugin procedures. The shares come from a cached query,
 * and the dialog's changes go out as mutations that name the plugin. The query and the key handed
 * to the dialog are built from the same input, so both mean the same cache entry.
 */
import { skipToken, useQuery } from "@tanstack/react-query"
import { invalidatePluginLibraryCaches } from "../../../parts/plugins/index.ts"
import {
  SHARE_TO_PRIMITIVE,
  useStoredShareData,
  type ShareData
} from "../../../parts/sharing/index.ts"
import { useAuthenticatedSession, usePermission } from "../../../service/account/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"

const { plugins } = procedureUtils

/** With whom a plugin is shared. Only its owner is told. */
export const usePluginShares = (pluginId: string | null) =>
  useQuery(plugins.shares.queryOptions(pluginId === null ? skipToken : { pluginId }), queryClient)

/** How the user's own plugin is shared, and what changes that. */
export function usePluginShareData(pluginId: string): ShareData {
  const { user } = useAuthenticatedSession().session
  // An undefined answer counts as no, so the editor relation isn't offered then.
  const [mayShareForEditing = false] = usePermission(["workspace", "share_plugin_for_editing"])
  return useStoredShareData({
    queryKey: plugins.shares.queryKey({ pluginId }),
    query: usePluginShares(pluginId),
    ownerId: user.id,
    availableRelations: mayShareForEditing ? ["reader", "editor"] : ["reader"],
    changeShares: (change) => apiWithoutReact.plugins.changeShares.mutate({ pluginId, ...change }),
    // No relation means private. With the right to share for editing, the relation is translated
    // and sent along; without it, just the workspace scope is sent.
    setWorkspaceRelation: (relation) =>
      apiWithoutReact.plugins.setSharingScope.mutate(
        relation
          ? {
              pluginId,
              sharingScope: "workspace",
              ...(mayShareForEditing && { workspaceRelation: SHARE_TO_PRIMITIVE[relation] })
            }
          : { pluginId, sharingScope: "private" }
      ),
    onSettled: () => invalidatePluginLibraryCaches({ queryClient, procedureUtils })
  })
}
