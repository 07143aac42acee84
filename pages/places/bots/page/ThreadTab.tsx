/*
 * Draws one thread inside a tab, and the title of that tab. The body needs a ready bot: it finds
 * the thread by id and lets its placement choose the local or the remote view, or shows a note if
 * there is none. The title also works before the bot is ready, from what the tab has kept, and
 * once the thread is found it writes a changed title back to the tab.
 */
import { useEffect } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePanelActions, usePanelSnapshot } from "../../../panels/dock/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { useBotPageHost, useTabBot } from "./BotPageHost.ts"
import { CenteredNote } from "./CenteredNote.tsx"
import { findThread } from "./findThread.ts"
import { LocalThread } from "./local/LocalThread.tsx"
import { RemoteThread } from "./RemoteThread.tsx"

/** One of a bot's threads, beside its own. */
export function ThreadTab({ threadId }: { readonly threadId: string }) {
  const t = useTranslations("Bots.page")
  const { state } = useBotPageHost()
  const thread = findThread(state, threadId)
  return (
    // Its composer is not the one of the bot's own thread.
    <ChatInputProvider>
      <div className="flex size-full flex-col">
        {!thread && <CenteredNote text={t("thread_refused", { refusal: "not_found" })} />}
        {thread?.placement === "local" && <LocalThread thread={thread} />}
        {thread?.placement === "remote" && <RemoteThread thread={thread} />}
      </div>
    </ChatInputProvider>
  )
}

/** Lists of tabs that were open before say what the tab has said. */
export function ThreadTabTitle({ tabId }: { readonly tabId: string }) {
  const t = useTranslations("Bots.page")
  const { updateTab } = usePanelActions()
  const bot = useTabBot()
  const tab = usePanelSnapshot((snapshot) => snapshot.state.tabs.get(tabId))
  const known = tab?.title ?? ""
  const thread = tab && bot.kind === "ready" ? findThread(bot.state, tab.instanceId) : null
  // An empty title of the thread counts as none, so it doesn't wipe out the one that the tab has
  // kept.
  const title = thread?.title || known
  useEffect(() => {
    // Writes only where the two differ. The update brings the new title back as the known one, and
    // the effect then has nothing left to do.
    if (title !== known) updateTab(tabId, { title })
  }, [tabId, title, known, updateTab])
  return <bdi>{title || t("thread")}</bdi>
}
