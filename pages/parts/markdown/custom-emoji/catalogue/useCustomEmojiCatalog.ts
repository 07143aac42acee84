import { useQuery, type QueryClient } from "@tanstack/react-query"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { useCustomEmojiCatalogQuery } from "./customEmojiCatalogQuery.ts"
import { fetchWendleCustomEmojiCatalog } from "./fetchCustomEmojiCatalog.ts"

export interface CustomEmojiCatalogState {
  readonly workspaceId: string | undefined
  /** By shortcode; absent until they are there. */
  readonly emojis: CustomEmojiCatalog | undefined
  readonly isEnabled: boolean
  readonly isLoading: boolean
}

/** The emojis of the workspace that is open. The first text that names one makes the page ask for them. */
export function useCustomEmojiCatalog(): CustomEmojiCatalogState {
  const { workspaceId, isEnabled, queryClient } = useWebCustomEmojiAccess()
  const { data, isLoading, errorUpdateCount } = useCustomEmojiCatalogQuery({
    workspaceId,
    isEnabled,
    queryClient,
    fetchCatalog: fetchWendleCustomEmojiCatalog
  })
  return {
    workspaceId,
    emojis: isEnabled ? data?.emojis : undefined,
    isEnabled,
    // Later tries change nothing until one succeeds: the text would jump.
    isLoading: isEnabled && isLoading && errorUpdateCount === 0
  }
}

interface CustomEmojiAccess {
  readonly workspaceId: string | undefined
  /** Somebody is signed in. */
  readonly isEnabled: boolean
  readonly queryClient: QueryClient
}

/** Reads the session where it lies: a text waits for nobody, and also stands where nobody is signed in. */
function useWebCustomEmojiAccess(): CustomEmojiAccess {
  const options = procedureUtils.user.session.queryOptions(undefined, { enabled: false })
  const workspaceId = useQuery(options, queryClient).data?.workspace.id
  return { workspaceId, isEnabled: workspaceId !== undefined, queryClient }
}
