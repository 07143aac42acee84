/*
 * Fills the project part of a chat's menu: a submenu of the projects the chat can move to, and an
 * item that takes it out of its present one. A long submenu starts with the first ten projects and
 * a last item that reveals the others. Picks are handed to onPick as functions, so the move or
 * removal itself starts later, outside the click handler.
 */
import { useRef, useState } from "react"
import { flushSync } from "react-dom"
import type { ListChat } from "#shared/service/chat.ts"
import {
  IconFolder,
  SivoDropdownMenuItem,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  isOptimisticProjectId,
  type ChatHistoryQueryInput
} from "../../../parts/chat-lists/index.ts"
import {
  useAddChatToProject,
  useRemoveChatFromProject,
  WorkProjectIcon
} from "../../../places/chat/index.ts"
import { SeeAllProjectsMenuItem } from "./SeeAllProjectsMenuItem.tsx"
import { useProjects } from "./useProjects.ts"

/** So many are found at a glance. */
const firstProjectCount = 10

export interface ProjectMenuItemsProps {
  readonly chat: ListChat
  /** Of the sidebar that the chat stands in. */
  readonly history: ChatHistoryQueryInput
  /** Does it once the menu has closed. */
  readonly onPick: (action: () => void) => void
}

/** In the menu of a chat: puts it into a project, or takes it out. */
export function ProjectMenuItems({ chat, history, onPick }: ProjectMenuItemsProps) {
  const t = useTranslations("Projects")
  const { id: chatId, projectId: ownId } = chat
  // Leaves out the chat's present project and projects that have an optimistic id. Until the
  // projects are known the list is empty, and the submenu is not shown.
  const others = (useProjects(history) ?? []).filter(
    ({ id }) => id !== ownId && !isOptimisticProjectId(id)
  )
  const addToProject = useAddChatToProject()
  const removeFromProject = useRemoveChatFromProject()
  const menu = useRef<HTMLDivElement>(null)
  // Once set, this is not set back here, so the full list stays for as long as the component is
  // mounted.
  const [showsAll, setShowsAll] = useState(false)
  // An item in the place of a single project would save nothing.
  const isLong = !showsAll && others.length > firstProjectCount + 1
  const shown = isLong ? others.slice(0, firstProjectCount) : others
  const showAll = (): void => {
    // The added items must be in the document before the focus can move to one of them, and an
    // ordinary state update would render too late for the query that follows. Index 10 is the
    // first project that was hidden, as it takes the place of the item just used.
    flushSync(() => setShowsAll(true))
    // The item that had the focus is gone.
    menu.current?.querySelectorAll<HTMLElement>("[role=menuitem]")[firstProjectCount]?.focus()
  }
  return (
    <>
      {others.length > 0 && (
        <SivoDropdownMenuSub>
          <SivoDropdownMenuSubTrigger icon={IconFolder}>
            {t("move_chat")}
          </SivoDropdownMenuSubTrigger>
          <SivoDropdownMenuSubContent ref={menu} className="max-w-80">
            {shown.map(({ id, name, icon }) => (
              <SivoDropdownMenuItem
                key={id}
                onClick={() => onPick(() => addToProject({ chatId, projectId: id }))}
              >
                <WorkProjectIcon
                  icon={icon}
                  size="sm"
                  fallback={<IconFolder size={16} aria-hidden className="shrink-0 text-muted" />}
                />
                <bdi className="truncate">{name}</bdi>
              </SivoDropdownMenuItem>
            ))}
            {isLong && (
              <SeeAllProjectsMenuItem
                hiddenProjectsCount={others.length - shown.length}
                onClick={showAll}
              />
            )}
          </SivoDropdownMenuSubContent>
        </SivoDropdownMenuSub>
      )}
      {ownId !== null && (
        <SivoDropdownMenuItem
          icon={IconFolder}
          onClick={() => onPick(() => removeFromProject({ chatId, projectId: ownId }))}
        >
          {t("remove_chat")}
        </SivoDropdownMenuItem>
      )}
    </>
  )
}
