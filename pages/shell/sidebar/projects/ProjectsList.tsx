/*
 * Lists the projects with two layers around each row: the outer one takes other projects to change
 * the order, the inner one takes chats to add them. Drags and menu moves end in the same function,
 * which works out the new place and sends it. The caller owns the flag for creating; while it is
 * set, a name field stands on top, and an empty list otherwise offers a row that sets it.
 */
import { useState } from "react"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { Project } from "#shared/service/project.ts"
import { IconPlus, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { isOptimisticProjectId } from "../../../parts/chat-lists/index.ts"
import { ProjectNameField, useCreateProject } from "../../../places/chat/index.ts"
import {
  getProductProjectRoute,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"
import { rowMovesAt, type MoveRow } from "../rows/rowMoves.ts"
import { SidebarListMotion } from "../rows/SidebarListMotion.tsx"
import { SidebarMenu } from "../rows/SidebarMenu.tsx"
import { SidebarRow } from "../rows/SidebarRow.tsx"
import { SidebarRowLeadingIcon } from "../rows/SidebarRowLeadingIcon.tsx"
import { ChatDropSlot } from "./ChatDropSlot.tsx"
import { getProjectReorder } from "./projectOrder.ts"
import { ProjectReorderSlot } from "./ProjectReorderSlot.tsx"
import { ProjectRow } from "./ProjectRow.tsx"
import { useMoveProject } from "./useMoveProject.ts"

export interface ProjectsListProps {
  readonly projects: readonly Project[]
  readonly productType: ProductType
  /** A field for the name of another one stands on top. */
  readonly isCreating: boolean
  /**
   * The list asks for the change and does not make it: the field goes away when the caller passes
   * isCreating as false.
   */
  readonly onCreatingChange: (isCreating: boolean) => void
}

/** The projects in the user's order, which drags and menus change. */
export function ProjectsList({
  projects,
  productType,
  isCreating,
  onCreatingChange
}: ProjectsListProps) {
  const t = useTranslations("Projects")
  const moveProject = useMoveProject()
  const ids = projects.map(({ id }) => id)
  // Used by the drop slots and by the row menus, so both follow the same rules for order.
  const move: MoveRow = (movedId, targetId, position) => {
    // Null means there is nothing to send, and the service is not called.
    const reorder = getProjectReorder(ids, movedId, targetId, position)
    if (reorder) moveProject(reorder)
  }
  return (
    <SidebarListMotion listKey="projects">
      <SidebarMenu>
        {isCreating && (
          <NewProjectItem productType={productType} onClose={() => onCreatingChange(false)} />
        )}
        {projects.length === 0 && !isCreating && (
          <SidebarRow
            label={t("new")}
            href={null}
            leadingIcon={<SidebarRowLeadingIcon icon={IconPlus} />}
            onSelect={() => onCreatingChange(true)}
          />
        )}
        {projects.map((project, index) => (
          <ProjectReorderSlot
            key={project.id}
            canTakeDrop={!isOptimisticProjectId(project.id)}
            onDrop={(movedId, position) => move(movedId, project.id, position)}
          >
            <ChatDropSlot projectId={project.id}>
              <ProjectRow
                project={project}
                productType={productType}
                moves={rowMovesAt(ids, index, move)}
              />
            </ChatDropSlot>
          </ProjectReorderSlot>
        ))}
      </SidebarMenu>
    </SidebarListMotion>
  )
}

interface NewProjectItemProps {
  readonly productType: ProductType
  readonly onClose: () => void
}

/** Makes a project of a name, and leads to it. A name that the service did not take stays in the field. */
function NewProjectItem({ productType, onClose }: NewProjectItemProps) {
  // The state below outlives the field: while the item draws nothing it is still mounted, and so
  // can bring a refused name back.
  const createProject = useCreateProject()
  const { push } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const [refusedName, setRefusedName] = useState("")
  const [isAsked, setIsAsked] = useState(false)
  const create = async (name: string): Promise<void> => {
    // Remembered before the wait, to find out afterwards whether the user has gone elsewhere.
    const { pathname } = getLocation()
    // Takes the field away for the time of the request, which also keeps the name from being sent
    // twice.
    setIsAsked(true)
    const project = await createProject({ name, icon: null, productType })
    setIsAsked(false)
    if (!project) {
      // The field comes back with this name in it, and onClose is not called, so the user can try
      // again.
      setRefusedName(name)
      return
    }
    onClose()
    // Reads the location afresh, since it may have changed during the wait. A user who opened
    // another page meanwhile stays there.
    if (getLocation().pathname === pathname) push(getProductProjectRoute(productType, project.id))
  }
  // The new project stands in its place meanwhile.
  if (isAsked) return null
  // Closing without a name ends the creating. With one, the request starts and its promise is
  // deliberately not awaited.
  return (
    <SivoSidebar.MenuItem>
      <ProjectNameField
        name={refusedName}
        canStay
        className="h-7 ps-6.75"
        onClose={(name) => (name === null ? onClose() : void create(name))}
      />
    </SivoSidebar.MenuItem>
  )
}
