/*
 * Gathers the caller's place, the composer's settings and the session, and lets
 * getSlashCommandSourceAccess decide from them which sources may be offered.
 */
import { useQuery } from "@tanstack/react-query"
import type { ChatRecord, ProductType } from "#shared/records/chat/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useChatInputSurroundings } from "../form/ChatInputContext.ts"
import {
  getSlashCommandSourceAccess,
  type SlashCommandSourceAccess
} from "./getSlashCommandSourceAccess.ts"

/** What the composer around the component may offer. */
export function useSlashCommandAccess(place: {
  readonly productType: ProductType
  readonly chatVisibility: ChatRecord["visibility"]
}): SlashCommandSourceAccess {
  const { settings } = useChatInputSurroundings()
  const isSignedIn = useSession() !== null
  const { data } = useQuery(
    procedureUtils.knowledgeBase.access.queryOptions(undefined, {
      enabled: isSignedIn,
      staleTime: Infinity
    }),
    queryClient
  )
  // Until the access answer is there, or if it fails, data is undefined and knowledge counts as
  // off. Signed out, the question is not asked and the session is null.
  const session = isSignedIn ? { isKnowledgeEnabled: data?.type === "enabled" } : null
  return getSlashCommandSourceAccess({ ...place, session, settings })
}
