/*
 * Collects what decides whether this chat may use tools of apps: the product, the kind of chat,
 * the organization's flags and the app beside it.
 */
import { useMemo } from "react"
import { VISIBILITIES } from "#shared/records/chat/index.ts"
import {
  useChatAppProvidedToolsApi,
  type AppProvidedToolsApi
} from "../../../parts/app-provided-tools/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useChat } from "../../conversation/index.ts"
import { useOpenWebApp } from "../openWebApps.ts"

/** The tools that apps lend to the chat around. Null where it may have none. */
export function useAppTools(): AppProvidedToolsApi | null {
  // `chat` can be absent. Then only `isTemporary` makes it incognito, and it is no scheduled task.
  const { chat, conversation, productType } = useChat()
  const { organization } = useAuthenticatedSession().session
  const app = useOpenWebApp(conversation.name)
  // Stays the same object until another app is opened.
  const openApp = useMemo(() => app && { ...app, id: app.entry.id, title: app.entry.title }, [app])
  return useChatAppProvidedToolsApi({
    productType,
    isIncognito: conversation.isTemporary || chat?.visibility === VISIBILITIES.INCOGNITO,
    isScheduledTask: (chat?.createdFromScheduledTaskId ?? null) !== null,
    flags: organization.featureFlags,
    openApp
  })
}
