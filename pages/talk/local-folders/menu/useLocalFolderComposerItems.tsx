/*
 * Ties the folder menu of a composer to the desktop interface, the query cache, toasts and
 * telemetry. The list lives in the cache under the chat's key: opening the menu reads it, and each
 * pick or removal overwrites it with the list that the call returned. Adding and removing share
 * one busy flag. Refs remember the latest opening and the latest warning, so that events can refer
 * to the first and don't repeat the second.
 */
import { useQuery } from "@tanstack/react-query"
import { useRef, useState, type ReactNode } from "react"
import { toChatId, type ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { FolderPick, ShownFolder } from "#shared/desktop/computer-access/folderAccess.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import type { SubMenuCallbacks } from "../../composer/index.ts"
import { useApprovalMode } from "../approval-mode/useApprovalMode.ts"
import type { LocalFolderApi } from "../desktop/LocalFolderApi.ts"
import { readDesktopErrorCode } from "../desktop/reportLocalFolderFailure.ts"
import { useReadFailureReport } from "../desktop/useReadFailureReport.ts"
import { useReadScope } from "../read-scope/useReadScope.ts"
import { openDraft } from "../requests/draftFolders.ts"
import { localFolderQueryKey } from "../requests/localFolderQueryKey.ts"
import { buildFolderAddedProperties, buildFoldersViewedProperties } from "./folderEvents.ts"
import type { ConnectionProblem } from "./LocalFolderMenu.tsx"
import { LocalFolderSubMenu } from "./LocalFolderSubMenu.tsx"
import { readPickOutcome, type PickOutcome } from "./pickOutcome.ts"
import { useLocalBridgeState } from "./useLocalBridgeState.ts"

export interface LocalFolderComposerItemsOptions {
  readonly api: LocalFolderApi | null
  /** Keep the same one. */
  readonly chat: ChatReference
  /** An answer of the chat has worked on this computer: a lost connection matters. */
  readonly hasComputerCall: boolean
  /** Keep the same one. */
  readonly onViewed: () => void
  readonly onPicked: (chat: ChatReference) => void
}

/** What a composer offers of the folders of a chat. */
export interface LocalFolderComposerItems {
  readonly renderSubMenu: (callbacks: SubMenuCallbacks) => ReactNode
}

/** Null where the page shares no folders. */
export function useLocalFolderComposerItems({
  api,
  chat,
  hasComputerCall,
  onViewed,
  onPicked
}: LocalFolderComposerItemsOptions): LocalFolderComposerItems | null {
  const t = useTranslations("Chat.chat_input.local_folder")
  const chatId = toChatId(chat)
  const approvalMode = useApprovalMode(chat)
  const readScope = useReadScope(chat)
  const query = useQuery(
    {
      queryKey: localFolderQueryKey(chat),
      // The interface is there whenever the menu asks for a read, since the menu is handed out
      // only after the check for null below.
      queryFn: () => api!.getLocalFolders(chat),
      // Read each time the menu opens. In between the main process gives the list with each change.
      enabled: false,
      retry: false
    },
    queryClient
  )
  useReadFailureReport({ api, action: "request_access", chat, query })
  // Without a computer call no interface is passed, so nothing is subscribed and no problem can
  // show.
  const connection = useLocalBridgeState(hasComputerCall ? api : null, chat)
  const problem = connection === "reconnecting" || connection === "failed" ? connection : null
  const [isBusy, setBusy] = useState(false)
  const lastViewId = useRef<string | null>(null)
  const lastWarning = useRef<string | null>(null)

  // The id is stored before the read, so a folder picked while the list is still loading carries
  // the id of this opening. A failed refetch does not throw: the event then counts the folders
  // known from before, or none.
  const handleOpen = useSivoStableCallback(async () => {
    const viewId = crypto.randomUUID()
    lastViewId.current = viewId
    const { data = [] } = await query.refetch()
    track(
      TrackingEventName.COMPUTER_ACCESS_VIEWED,
      buildFoldersViewedProperties(chatId, viewId, data)
    )
  })
  // Skips a warning that equals the last one for this chat, even if the menu was closed in
  // between. "reconnecting", "reconnecting", "failed" gives two events, and a later "reconnecting"
  // gives a third.
  const trackWarning = useSivoStableCallback((shown: ConnectionProblem) => {
    const noticeKey = `${chatId}:${shown}`
    if (noticeKey === lastWarning.current) return
    lastWarning.current = noticeKey
    track(TrackingEventName.COMPUTER_ACCESS_CONNECTION_WARNING_RENDERED, {
      chat_id: chatId,
      problem: shown
    })
  })

  // Stands below all hooks, which have to run in the same order in each render.
  if (!api) return null

  const trackUpdated = (picked: ChatReference, outcome: PickOutcome): void =>
    track(
      TrackingEventName.COMPUTER_ACCESS_UPDATED,
      buildFolderAddedProperties(toChatId(picked), lastViewId.current, outcome)
    )
  const handlePick = (pick: FolderPick): void => {
    // A successful pick names its own chat, which the event and the cache key below follow. The
    // other outcomes have none and fall back to the chat of the composer.
    trackUpdated(pick.status === "picked" ? pick.chat : chat, readPickOutcome(pick))
    if (pick.status === "refused") toast.error(t(pick.reason))
    if (pick.status !== "picked") return
    const key = localFolderQueryKey(pick.chat)
    const known = queryClient.getQueryData<readonly ShownFolder[]>(key)
    // Has to be compared before the cache is overwritten, or each pick would look known. With a
    // and b in the cache, an answer of b and a brings the notice, and one of a, b and c does not.
    // Without a cached list there is nothing to compare, so no notice appears.
    const ids = known && new Set(known.map(({ folderId }) => folderId))
    if (ids && pick.folders.every(({ folderId }) => ids.has(folderId))) {
      toast.info(t("already_added"))
    }
    queryClient.setQueryData(key, pick.folders)
    onPicked(pick.chat)
  }
  const addFolder = async (): Promise<void> => {
    setBusy(true)
    try {
      // Inside the try as well, so an error thrown here is reported like a failed pick.
      openDraft(chat)
      handlePick(await api.pickLocalFolder(chat))
    } catch (error) {
      trackUpdated(chat, { status: "failed", desktopErrorCode: readDesktopErrorCode(error) })
      toast.error(t("add_failed"))
    }
    // Reached after a failure too, because the catch does not throw on. The submenu depends on
    // that: it reports the dialog as closed only when this promise fulfils.
    setBusy(false)
  }
  const removeFolders = async (folders: readonly ShownFolder[]): Promise<void> => {
    setBusy(true)
    try {
      // One after the other, with the cache updated each time. If the third of four removals
      // fails, the first two are gone from the list, the last is not tried, and the list still
      // matches the last answer.
      for (const { folderId } of folders) {
        const left = await api.removeLocalFolder(chat, folderId)
        queryClient.setQueryData(localFolderQueryKey(chat), left)
      }
    } catch {
      toast.error(t("remove_failed"))
    }
    setBusy(false)
  }
  return {
    renderSubMenu: (callbacks) => (
      <LocalFolderSubMenu
        {...callbacks}
        folders={query.data}
        hasFailed={query.isError && !query.isFetching}
        problem={problem}
        isBusy={isBusy}
        readScope={readScope}
        approvalMode={approvalMode}
        onOpen={handleOpen}
        onViewed={onViewed}
        onProblemShown={trackWarning}
        onTryAgain={() => void query.refetch()}
        addFolder={addFolder}
        onRemove={(folders) => void removeFolders(folders)}
      />
    )
  }
}
