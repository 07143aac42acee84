/*
 * Builds the palette's own actions: a new project, and archiving the open chat where that is
 * possible. The chat is looked up by the path in the query cache, and its permission and
 * visibility decide whether the second action exists.
 */
import { useQuery } from "@tanstack/react-query"
import { PERMISSIONS, PRODUCT_TYPES, VISIBILITIES } from "#shared/records/chat/kinds.ts"
import {
  IconBoxArchive,
  IconFolderPlus,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../../service/product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useSetChatPermission } from "../../../talk/chat-actions/index.ts"

/** What the palette does itself: no keys lead there. */
export interface PaletteAction {
  /**
   * Also the row's key and value, so it must differ between actions.
   */
  readonly name: string
  readonly icon: IconComponent
  readonly onSelect: () => void
}

export interface PaletteActionsOptions {
  readonly close: () => void
  readonly onNewProject: () => void
}

export function usePaletteActions({
  close,
  onNewProject
}: PaletteActionsOptions): readonly PaletteAction[] {
  const t = useTranslations()
  const archiveChat = useArchiveOpenChat()
  // Goes straight to the caller's callback without `close`, unlike archiving below.
  const newProject = { name: t("Projects.new"), icon: IconFolderPlus, onSelect: onNewProject }
  if (!archiveChat) return [newProject]
  return [
    newProject,
    {
      name: t("General.command_k.archive_chat"),
      icon: IconBoxArchive,
      onSelect: () => {
        close()
        archiveChat()
      }
    }
  ]
}

/** Null where no chat is open that the sidebar could archive. */
function useArchiveOpenChat(): (() => void) | null {
  // Hooks run on every render, so the query needs a string even where no chat is open. Being
  // disabled, it does not fetch by itself and just reads the cache.
  const id = useAppNavigationSelector(({ pathname }) => getUrlChatIdFromPathname(pathname)) ?? ""
  // Its page has read it.
  const { data: chat } = useQuery(
    { ...procedureUtils.chat.byId.queryOptions({ id }), enabled: false },
    queryClient
  )
  // The fallback type never reaches a write: without a chat, canArchive is false.
  const setPermission = useSetChatPermission(chat?.productType ?? PRODUCT_TYPES.WORK)
  // Archiving sets the permission to read-only, so a chat that is archived fails this test and
  // loses the action.
  const canArchive =
    chat?.permission === PERMISSIONS.WRITE && chat.visibility === VISIBILITIES.PRIVATE
  return canArchive ? () => setPermission({ id, permission: PERMISSIONS.READ_ONLY }) : null
}
