import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import type { PlaceOfConversation } from "../../conversation/index.ts"
import {
  useReportingLocalFolderApi,
  type PageLocalFolderApi
} from "../desktop/usePageLocalFolderApi.ts"
import { getLocalFolderChat, keepNewChatFolders } from "./draftFolders.ts"
import { readLocalFolderForRequest, type ComputerAccessPart } from "./readLocalFolderForRequest.ts"

export interface ChatLocalFolderOptions extends PlaceOfConversation {
  /** Whether the chat may have folders at all. */
  readonly isOffered: boolean
}

/** Gives what reads what the chat's next request says of this computer. */
export function useChatLocalFolderForRequests({
  isOffered,
  ...shown
}: ChatLocalFolderOptions): (place?: PlaceOfConversation) => Promise<ComputerAccessPart> {
  const page = useReportingLocalFolderApi(isOffered)
  // A request may leave before the page is drawn anew, and after it has gone.
  return useSivoStableCallback((place: PlaceOfConversation = shown) => readForPlace(page, place))
}

export async function readForPlace(
  { api, isUnasked }: PageLocalFolderApi,
  place: PlaceOfConversation
): Promise<ComputerAccessPart> {
  if (api) await keepNewChatFolders(api, place)
  const chat = getLocalFolderChat(place)
  return readLocalFolderForRequest({ api, isUnasked, chat, queryClient })
}
