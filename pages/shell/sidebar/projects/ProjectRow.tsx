/*
 * Draws a project as a sidebar row that can fold out its chats, and swaps it for a name field
 * while it is being renamed. Whether it is open is local state, changed by the row, by its icon
 * and by the navigation when one of the project's chats comes up. The full row, with link, drag,
 * renaming and menu, is for the mode "all"; in other modes it just opens and closes. The hooks
 * stand before the early returns, since React needs them to run in the same order in each render.
 */
import { useQuery } from "@tanstack/react-query"
import { useState, type DragEvent } from "react"
import { SIDEBAR_EVENT_METADATA, TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { Project } from "#shared/service/project.ts"
import { SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import {
  isOptimisticProjectId,
  useStore,
  type SidePanelChatMode
} from "../../../parts/chat-lists/index.ts"
import { ProjectNameField, useUpdateProject } from "../../../places/chat/index.ts"
import {
  getProductProjectRoute,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../../service/product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ChatMark } from "../chats/ChatRow.tsx"
import type { RowMoves } from "../rows/rowMoves.ts"
import { SidebarRow } from "../rows/SidebarRow.tsx"
import { SidebarSubRowsMotion } from "../rows/SidebarSubRows.tsx"
import { startRowDrag } from "../rows/startRowDrag.ts"
import { usePickedAction } from "../rows/usePickedAction.ts"
import { useRowRenaming } from "../rows/useRowRenaming.ts"
import { PROJECT_DRAG_TYPE } from "../sections/sidebarDrag.ts"
import { ProjectChats } from "./ProjectChats.tsx"
import { ProjectIcon } from "./ProjectIcon.tsx"
import { ProjectRowMenuItems } from "./ProjectRowMenuItems.tsx"

export interface ProjectRowProps {
  readonly project: Project
  /**
   * Left out, it is "all", which makes the row a full entry.
   */
  readonly productType: ProductType
  /** Which of the project's chats stand below it. */
  readonly sidePanelChatMode?: SidePanelChatMode
  readonly moves?: RowMoves
}

/** What has opened or closed a project, as usage events name it. */
const PROJECT_TOGGLE_TRIGGERS = { row: "project_row", icon: "project_icon" } as const

/** Leads to the project's page, and opens to the project's chats. */
export function ProjectRow({
  project,
  productType,
  sidePanelChatMode = "all",
  moves
}: ProjectRowProps) {
  const t = useTranslations("Projects")
  const { id, name, icon } = project
  const [isOpen, setIsOpen] = useState(false)
  useOpenWithItsChat(id, setIsOpen)
  const { isRenaming, isBackByKey, beginRenaming, endRenaming } = useRowRenaming()
  const { onPick, onMenuClosed } = usePickedAction()
  // Tells whether the project's id is a key in the map; the value behind it plays no part.
  const hasUnread = useStore(({ unreadProjectChatIdsMap }) => id in unreadProjectChatIdsMap)
  const href = getProductProjectRoute(productType, id)
  const isActive = useAppNavigationSelector(({ pathname }) => pathname === href)
  const updateProject = useUpdateProject()

  // The parameter hides the state of the same name: it is the new value, so is_folded below is its
  // opposite.
  const handleOpenChange = (
    isOpen: boolean,
    trigger?: keyof typeof PROJECT_TOGGLE_TRIGGERS
  ): void => {
    setIsOpen(isOpen)
    // A change that names no trigger still takes effect, but is not tracked.
    if (!trigger) return
    track(TrackingEventName.SIDEBAR_SECTION_TOGGLED, {
      section: "projects",
      is_folded: !isOpen,
      trigger: PROJECT_TOGGLE_TRIGGERS[trigger],
      project_id: id,
      product_surface: productType,
      metadata: SIDEBAR_EVENT_METADATA
    })
  }
  // The service does not know it yet: there is nothing to open.
  if (isOptimisticProjectId(id)) {
    // With no href, menu, drag or expansion, this row shows the name and the icon and nothing
    // more.
    return (
      <SidebarRow
        label={name}
        href={null}
        leadingIcon={<ProjectIcon icon={icon} isOpen={false} />}
      />
    )
  }
  if (isRenaming) {
    return (
      <SivoSidebar.MenuItem>
        <ProjectNameField
          name={name}
          className="h-7 ps-6.75"
          onClose={(next, isByKey) => {
            // How the field was closed is passed on, so that the row can come back with the focus
            // after a key. A null name means that nothing is to be saved.
            endRenaming(isByKey)
            if (next !== null) updateProject({ id, name: next })
          }}
        />
      </SivoSidebar.MenuItem>
    )
  }
  // A shelf of other chats has the project only for these.
  const isEntry = sidePanelChatMode === "all"
  // The unread mark shows while the project is closed; once open, the rows below can speak for
  // themselves.
  return (
    <SidebarRow
      label={name}
      href={isEntry ? href : null}
      isActive={isEntry && isActive}
      hasFocusAtFirst={isBackByKey}
      leadingIcon={
        <ProjectIcon
          icon={icon}
          isOpen={isOpen}
          onToggle={() => handleOpenChange(!isOpen, "icon")}
        />
      }
      trailingItems={!isOpen && hasUnread && <ChatMark isWorking={false} isUnread />}
      expansion={{ isOpen, onOpenChange: handleOpenChange, togglesOnActiveRowClick: isEntry }}
      {...(isEntry && {
        // Spread in as one group, so that outside the mode "all" the row has no drag, no renaming
        // and no menu. The id is stored under the project drag type, which is what the reorder
        // slots look for.
        onDragStart: (event: DragEvent<HTMLElement>) =>
          startRowDrag(event, { [PROJECT_DRAG_TYPE]: id }),
        onDoubleClick: beginRenaming,
        menu: {
          label: t("more", { name }),
          items: (
            <ProjectRowMenuItems
              project={project}
              moves={moves}
              onRename={beginRenaming}
              onPick={onPick}
            />
          ),
          boundary: null
        },
        onMenuClosed
      })}
    >
      <SidebarSubRowsMotion isOpen={isOpen}>
        <ProjectChats projectId={id} sidePanelChatMode={sidePanelChatMode} />
      </SidebarSubRowsMotion>
    </SidebarRow>
  )
}

/** A project opens by itself when one of its chats does, or its page. */
function useOpenWithItsChat(projectId: string, setIsOpen: (isOpen: boolean) => void): void {
  // Compares this render with the last one, and acts when the answer has changed. As the
  // remembered value starts as false, a row that first appears with its chat already open unfolds
  // at once.
  const hasOpenChat = useOpenChatProjectId() === projectId
  const [hadOpenChat, setHadOpenChat] = useState(false)
  // Also ends the extra render that the state updates below cause. Without it they would repeat
  // without end.
  if (hasOpenChat === hadOpenChat) return
  setHadOpenChat(hasOpenChat)
  // Opening happens on the change from false to true. A user who then closes the project finds it
  // closed for as long as its chat stays open, and leaving the chat does not fold the project.
  if (hasOpenChat) setIsOpen(true)
}

/** The project of the chat that the page shows, as soon as the page knows it. */
function useOpenChatProjectId(): string | null {
  const chatId = useAppNavigationSelector(({ pathname }) => getUrlChatIdFromPathname(pathname))
  // Never fetches by itself, as it is disabled: it watches the cached chat record and renders
  // again when another part of the page fills it.
  const { data } = useQuery(
    procedureUtils.chat.byId.queryOptions({ id: chatId ?? "" }, { enabled: false }),
    queryClient
  )
  // Null covers a page without a known chat, a record not yet cached and a chat in no project.
  // None of these equals a project's id, so no row opens.
  return data?.projectId ?? null
}
