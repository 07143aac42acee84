/*
 * Draws a foldable group for chats that a given query finds, used for the shared and the archived
 * ones. The list is read even while the shelf is closed, since its length decides whether the
 * shelf is there at all. Once open, it sets up its own ChatRowActionsProvider with its own query,
 * so that the menus of its rows fit this list. Chats of a project stand under their project's row,
 * the others below in a flat list.
 */
import { useId, useState } from "react"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { SivoSidebar } from "../../../base/design-system/index.ts"
import type { ChatHistoryQueryInput, SidePanelChatMode } from "../../../parts/chat-lists/index.ts"
import { useListedProjects } from "../projects/listedProjects.ts"
import { ProjectRow } from "../projects/ProjectRow.tsx"
import { useProjects } from "../projects/useProjects.ts"
import { SidebarMenu } from "../rows/SidebarMenu.tsx"
import { SidebarCategoryBody, SidebarSectionHeaderTitle } from "../sections/SidebarSection.tsx"
import { ChatRowActionsProvider } from "./ChatRowActions.tsx"
import { ChatRows } from "./ChatRows.tsx"
import { ReadMoreWhenNear } from "./ReadMoreWhenNear.tsx"
import { useChatsList } from "./useChatsList.ts"

export interface ChatsShelfProps {
  readonly label: string
  readonly productType: ProductType
  readonly sidePanelChatMode: SidePanelChatMode
  readonly history: ChatHistoryQueryInput
}

/** Chats that are put away, such as archived ones. It is closed at first, and missing while it is empty. */
export function ChatsShelf({ label, productType, sidePanelChatMode, history }: ChatsShelfProps) {
  const controlsId = useId()
  const [isOpen, setIsOpen] = useState(false)
  // A list that is still being read, or could not be, counts as empty, so the shelf is missing
  // until there is a first chat.
  const { chats = [], readMore } = useChatsList(history)
  if (chats.length === 0) return null
  // The header thinks in folded and the state in open, hence the two negations:
  // onFoldedChange(false) sets isOpen to true. The element with controlsId stays in place when
  // closed; only its content goes.
  const fold = {
    controlsId,
    isFolded: !isOpen,
    isAnimated: false,
    onFoldedChange: (isFolded: boolean) => setIsOpen(!isFolded)
  }
  return (
    <section aria-label={label}>
      <SivoSidebar.StickyGroupLabel className="group/header">
        <SidebarSectionHeaderTitle fold={fold} label={label} />
      </SivoSidebar.StickyGroupLabel>
      <div id={controlsId}>
        {isOpen && (
          <SidebarCategoryBody fold={null}>
            <ChatRowActionsProvider productType={productType} history={history}>
              <ProjectsOfShelf
                productType={productType}
                sidePanelChatMode={sidePanelChatMode}
                history={history}
              />
              <ChatRows chats={chats.filter(({ projectId }) => projectId === null)} />
            </ChatRowActionsProvider>
            {readMore && <ReadMoreWhenNear key={chats.length} readMore={readMore} />}
          </SidebarCategoryBody>
        )}
      </div>
    </section>
  )
}

/** Projects that have such chats hold them together here too. */
function ProjectsOfShelf({
  productType,
  sidePanelChatMode,
  history
}: Omit<ChatsShelfProps, "label">) {
  // Mounted only while the shelf is open, so this query for projects waits until then. Projects
  // not yet read count as none, and the flat list shows without them.
  const projects = useListedProjects(useProjects(history) ?? [], sidePanelChatMode)
  if (projects.length === 0) return null
  return (
    <SidebarMenu>
      {projects.map((project) => (
        <ProjectRow
          key={project.id}
          project={project}
          productType={productType}
          sidePanelChatMode={sidePanelChatMode}
        />
      ))}
    </SidebarMenu>
  )
}
