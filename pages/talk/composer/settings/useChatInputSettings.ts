/*
 * Gives a chat's composer its settings by feeding data of the account and the service into the
 * resolver. Enabled features come from a query and the library switch from the app settings; with
 * the place, they are the inputs of one memo, so the settings object stays the same until one of
 * them changes.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { WORK_MODE_SLASH_TOOLS } from "../content/chipKinds.ts"
import { CHAT_INPUT_SETTINGS, type ChatInputSettings } from "./ChatInputSettings.ts"
import { resolveChatInputSettings } from "./resolveChatInputSettings.ts"

export interface ChatInputPlace {
  readonly productType: ProductType
  readonly isTemporary: boolean
  readonly hasAttachmentUploader: boolean
}

/** What the composer of a chat offers. */
export function useChatInputSettings({
  productType,
  isTemporary,
  hasAttachmentUploader
}: ChatInputPlace): ChatInputSettings {
  // An answer counts as fresh for 60,000 ms, one minute.
  const { data: features } = useQuery(
    procedureUtils.chat.enabledFeatures.queryOptions(undefined, { staleTime: 60_000 }),
    queryClient
  )
  const documentLibraryEnabled = useAppSetting("documentLibraryEnabled").value
  return useMemo(() => {
    // Work has a fixed list and doesn't wait for the query; other chats have no tools until it
    // answers.
    const tools = productType === PRODUCT_TYPES.WORK ? WORK_MODE_SLASH_TOOLS : (features ?? [])
    const details = Object.fromEntries(tools.map((tool) => [tool, "write" as const]))
    const shown = { access: "write" as const }
    // Libraries are opened here because the resolver can only hide them.
    const base = { ...CHAT_INPUT_SETTINGS, libraries: shown, tools: { ...shown, details } }
    return resolveChatInputSettings(base, {
      productType,
      chatMode: isTemporary ? "incognito" : "default",
      documentLibraryEnabled,
      hasAttachmentUploader
    }).settings
  }, [features, productType, isTemporary, documentLibraryEnabled, hasAttachmentUploader])
}
